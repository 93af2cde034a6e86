import { defineRecord } from '@/records/defineRecord'
import type { Filed, Id } from '@/records/family'
import { labelOf, optionsOf, sealApplyTypeLabels, yesNoLabels } from '@/utils/labels'

interface SealedFile {
  datum_name: string
  seal_name: string
  need_num: number
  remark: string
  is_return: number
  sealer_time: string
  sealer_man_name: string
  attachment_id: string
}
interface SealUse extends Filed {
  type: number
  project_id: Id
  datum_type: Id
  seal_file_item: SealedFile[]
}

export default defineRecord<SealUse>({
  marking: 'seal_apply',
  name: '盖章申请',
  api: '/oawork/seal_apply',
  right: 'personnel/seal/sealApply',

  fields: {
    type: { options: optionsOf(sealApplyTypeLabels) },
    project_id: { from: 'project' },
  },

  rules({ type }) {
    const rule = Number(type) === 1 ? 'hidden' : undefined
    return { project_id: rule, datum_type: rule }
  },

  detail: {
    tables: {
      seal_file_item: {
        title: '盖章资料明细',
        columns: {
          资料文件名称: 'datum_name',
          印章名称: 'seal_name',
          盖章份数: 'need_num',
          备注: 'remark',
          是否需要返还: file => labelOf(yesNoLabels, file.is_return),
          盖章日期: 'sealer_time',
          盖章人: 'sealer_man_name',
          附件: 'attachment_id',
        },
      },
    },
  },
})
