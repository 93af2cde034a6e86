import { definePickers, picker } from '@/records/definePicker'
import type { Amount, Filed, Id } from '@/records/family'
import { letterReceiveStatusOptions, marginLetterTypeLabels, optionsOf } from '@/utils/labels'

interface LetterReceive extends Filed {
  title: string
  tender_id: Id
  project_name: string
  margin_type: number
  funds_type: Id
  funds_type_name: string
  payer_unit: Id
  payer_unit_name: string
  pay_type: Id
  pay_type_name: string
  margin_money: Amount
  creator: Id
  status: number
}

export default definePickers({
  index: picker<LetterReceive>({
    title: '保函费收取选择',
    event: 'choose-letter-receive',
    url: '/finance/letter_receive/list',
    shown: 'title',
    card: {
      rows: [
        { 关联项目: 'project_name' },
        { 保函类型: 'margin_type', 款项类型: 'funds_type_name' },
        { 付款方: 'payer_unit_name' },
        { 到账方式: 'pay_type_name', 到账金额: 'margin_money' },
        { 经办人: 'creator_name' },
      ],
    },
    fields: {
      status: { options: letterReceiveStatusOptions },
      margin_type: { options: optionsOf(marginLetterTypeLabels) },
      creator: { from: 'staff' },
      funds_type: { from: 'funds_type' },
      pay_type: { from: 'pay_type' },
      tender_id: { from: 'tender_project' },
      payer_unit: { from: 'joint_unit' },
    },
    search: 'margin_letter_receive',
    without: ['project_id', 'approve_status'],
    preset: ({ project_id, margin_type }) => ({ project_id, margin_type }),
  }),
})
