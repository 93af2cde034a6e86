import { definePickers, pickerOf } from '@/records/definePicker'

export default definePickers({
  index: pickerOf(() => import('../../workFinance/pages/letterReceive'), {
    title: '保函费收取选择',
    card: {
      rows: [
        { 关联项目: 'project_id' },
        { 保函类型: 'margin_type', 款项类型: 'funds_type' },
        { 付款方: 'payer_unit' },
        { 到账方式: 'pay_type', 到账金额: 'procedure_money' },
        { 经办人: 'creator_name' },
      ],
    },
    without: ['project_id', 'approve_status'],
    preset: ({ project_id, margin_type }) => ({ project_id, margin_type }),
  }),
})
