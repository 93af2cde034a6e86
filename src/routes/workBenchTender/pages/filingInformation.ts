import { defineRecord } from '@/records/defineRecord'
import type { Filed, Id } from '@/records/record'
import { labelOf, optionsOf, yesNoLabels } from '@/utils/labels'
import { fieldsWith } from '../tender'

interface FilingRecord extends Filed {
  platform: string
  location: string
  account: string
  /** 1: there is a CA key for the platform. */
  is_ca: Id
  storage_place: string
  end_time: string
}

export default defineRecord<FilingRecord>({
  marking: 'license_record',
  name: '备案信息',
  api: '/licensecert/record',
  right: 'enterpriseLicense/filingInformation',

  fields: {
    is_ca: { options: optionsOf(yesNoLabels) },
    end_time: { range: ['end_time_start', 'end_time_end'] },
  },

  rules: ({ is_ca }) => ({ storage_place: String(is_ca) === '1' ? undefined : 'unasked' }),

  card: {
    rows: [
      { 平台: 'platform' },
      { '备案地/单位': 'location' },
      { 账户: 'account', 有无CA锁: ({ is_ca }) => labelOf(['无', '有'], is_ca) },
      { 登记人: 'creator_name', 登记日期: 'createtime' },
      { 存放地: 'storage_place' },
      { 所属公司: 'firm_name' },
    ],
  },

  list: { deletes: 'flagged' },
  form: { fields: fieldsWith('license_record', 4, ['storage_place', '存放地点'], 'is_ca') },
})
