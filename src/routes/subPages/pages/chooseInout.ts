import { definePickers, pickerOf } from '@/records/definePicker'

/** The leased machines of a contract, without those that are already settled. */
export default definePickers({
  index: pickerOf(() => import('../../workBenchOnSite/pages/lease/inout'), {
    title: '进出场明细选择',
    announces: true,
    search: { status: { title: '在场状态' } },
    filter: ({ project_id, contract_id }) => ({ project_id, procurement_contract_id: contract_id }),
    body: { can_clearing: 1 },
  }),
})
