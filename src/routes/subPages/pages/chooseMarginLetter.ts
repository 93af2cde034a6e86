import { definePickers, pickerOf } from '@/records/definePicker'

export default definePickers({
  index: pickerOf(() => import('../../workFinance/pages/marginLetter'), {
    title: '保函选择',
    without: ['project_id', 'approve_status'],
    preset: ({ project_id, margin_type = 1 }) => ({ project_id, margin_type }),
  }),
})
