import { definePickers, picker } from '@/records/definePicker'
import type { Filed } from '@/records/family'
import { company } from '@/records/texts'
import { marginLetterTypeLabels, marginPayStatusLabels, optionsOf } from '@/utils/labels'

interface MarginLetter extends Filed {
  title: string
  margin_type: number
  funds_type_name: string
  project_name: string
  pay_type_name: string
  status: number
  pay_time: string
  return_time: string
  plan_return_time: string
}

export default definePickers({
  index: picker<MarginLetter>({
    title: '保函选择',
    event: 'choose-margin-letter',
    url: '/finance/margin_letter/list',
    shown: 'title',
    card: {
      rows: [
        { 保函类别: 'margin_type', 保函类型: letter => letter.funds_type_name || undefined },
        { 项目名称: 'project_name' },
        { 支付方式: 'pay_type_name', 支付状态: 'status' },
        { 支付日期: 'pay_time', 退回时间: 'return_time' },
        { 申请人: 'creator_name', 预计退回日期: 'plan_return_time' },
        { 所属公司: company },
        { 申请日期: 'createtime' },
      ],
    },
    fields: {
      margin_type: { options: optionsOf(marginLetterTypeLabels) },
      status: { options: optionsOf(marginPayStatusLabels) },
    },
    search: 'margin_letter',
    without: ['project_id', 'approve_status'],
    preset: ({ project_id, margin_type = 1 }) => ({ project_id, margin_type }),
  }),
})
