import { definePickers, pickerOf } from '@/records/definePicker'

export default definePickers({
  index: pickerOf(() => import('../../workFinance/pages/enrollReceive'), {
    title: '报名费收取选择',
    without: ['project_id', 'approve_status'],
    preset: ({ project_id, project_name }) => ({ tender_id: project_id, project_name }),
  }),
})
