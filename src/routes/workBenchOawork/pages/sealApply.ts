import { recordApi } from '@/api/records'
import { defineRecord } from '@/records/defineRecord'
import type { Attachment, Filed, Id, Rows } from '@/records/record'
import { approvalBadge, approved, stateField } from '@/records/states'
import { labelOf, optionsOf, sealApplyTypeLabels, sealingStatusBadges, yesNoLabels } from '@/utils/labels'
import { wholeRanges } from '../../searchedDates'

export interface SealedFile {
  datum_name: string
  seal_id: Id
  seal_name: string
  need_num: Id
  remark: string
  attachment_id: string
  attachment_list: Attachment[]
  is_return?: number
  sealer_time?: string
  sealer_man_name?: string
}
interface SealUse extends Filed {
  matter: string
  type: number
  project_id: Id
  datum_type: Id
  datum_type_name: string
  use_time: string
  sealing_status: number
  seal_file_item: SealedFile[]
}

export const fileColumns: Rows<SealedFile> = {
  资料文件名称: 'datum_name',
  印章名称: 'seal_id',
  盖章份数: 'need_num',
  备注: 'remark',
}
export const returnColumn: Rows<SealedFile> = {
  是否需要返还: file => labelOf(yesNoLabels, file.is_return),
  盖章日期: 'sealer_time',
}

async function seals() {
  const { list } = await recordApi<{ id: Id; seal_name: string }>('/oawork/seal').list({ page_size: 10000 })
  return list.map(({ id, seal_name }) => ({ value: String(id), text: seal_name, label: seal_name }))
}

const right = 'personnel/seal/sealApply'

export default defineRecord<SealUse>({
  marking: 'seal_apply',
  name: '盖章申请',
  api: '/oawork/seal_apply',
  right,
  titles: { list: '盖章申请记录' },

  fields: {
    ...wholeRanges,
    type: { options: optionsOf(sealApplyTypeLabels) },
    project_id: { from: 'project' },
    datum_type: { from: 'project_file_type' },
    sealing_status: stateField('sealing_status', sealingStatusBadges),
  },

  rules({ type }) {
    const rule = Number(type) === 1 ? 'hidden' : undefined
    return { project_id: rule, datum_type: rule }
  },

  card: {
    title: 'matter',
    badge: approvalBadge,
    tags: ['sealing_status'],
    rows: [
      { 发起人: 'creator_name', 盖章类型: 'type' },
      { 资料类型: 'datum_type_name', 使用日期: 'use_time' },
      { 所属公司: 'firm_name' },
      { 申请时间: 'createtime' },
    ],
  },

  list: { deletes: 'flagged' },

  form: {
    lines: {
      seal_file_item: {
        title: '盖章资料明细',
        columns: { ...fileColumns, 附件: 'attachment_id' },
        add: [
          {
            text: '添加',
            row: () => ({
              ...{ datum_name: '', seal_id: '', seal_name: '', need_num: '', remark: '' },
              ...{ attachment_id: '', attachment_list: [] },
            }),
            opens: true,
          },
        ],
        removes: true,
        editor: {
          title: '添加盖章资料明细',
          checks: true,
          fields: {
            datum_name: { title: '资料文件名称', required: true },
            seal_id: { title: '印章名称', kind: 'elTreeSelect', options: seals, required: true },
            need_num: { title: '盖章份数', kind: 'inputNumber', required: true },
            remark: { title: '备注' },
            attachment_id: { title: '附件', kind: 'CustomFileUpload' },
          },
        },
      },
    },
  },

  detail: {
    tables: {
      seal_file_item: {
        title: '盖章资料明细',
        optional: true,
        columns: { ...fileColumns, ...returnColumn, 盖章人: 'sealer_man_name', 附件: 'attachment_id' },
      },
    },
    buttons: [
      {
        text: '盖章登记',
        right: `${right}/register`,
        when: approved({ sealing_status: 0 }),
        opens: 'workBenchOawork/pages/sealApply/components/register',
      },
    ],
  },
})
