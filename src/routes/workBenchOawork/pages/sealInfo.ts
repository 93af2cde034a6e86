import { defineRecord } from '@/records/defineRecord'
import type { Filed, Id } from '@/records/record'
import { enableStatusLabels, optionsOf, sealUseStatusLabels } from '@/utils/labels'
import { wholeRanges } from '../../searchedDates'

interface Seal extends Filed {
  seal_name: string
  seal_status: number
  use_status: number
  mint_time: string
  storage_man: Id
  storage_man_name: string
}

export default defineRecord<Seal>({
  marking: 'seal_info',
  name: '印章',
  api: '/oawork/seal',
  right: 'personnel/seal/sealInfo',

  fields: {
    ...wholeRanges,
    seal_status: { options: optionsOf(enableStatusLabels) },
    use_status: { options: optionsOf(sealUseStatusLabels) },
  },

  card: {
    title: 'seal_name',
    rows: [
      { 状态: 'seal_status', 使用状态: 'use_status' },
      { 刻印日期: 'mint_time', 保管人: 'storage_man' },
      { 所属公司: 'firm_name' },
      { 登记人: 'creator_name' },
    ],
  },

  list: { deletes: 'flagged' },
  detail: { applicant: false },
})
