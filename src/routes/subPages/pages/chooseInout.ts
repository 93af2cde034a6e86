import { definePickers, picker } from '@/records/definePicker'
import type { Amount, Filed } from '@/records/family'
import { optionsOf } from '@/utils/labels'

interface LeaseInOut extends Filed {
  device_name: string
  status: number
  enter_time: string
  exit_time: string
  project_name: string
  supplier_name: string
  total_run_num: Amount
  total_clearing_num: Amount
  total_clearing_money: Amount
}

/** The devices under a contract that can still be settled. */
export default definePickers({
  index: picker<LeaseInOut>({
    title: '进出场明细选择',
    event: 'choose-in-out',
    url: '/project/lease/in_out/list',
    shown: 'device_name',
    card: {
      badge: { field: 'status', styles: { 0: ['退场', '#f56c6c'], 1: ['在场', '#01aa3f'] } },
      rows: [
        { 进场日期: 'enter_time', 退场日期: 'exit_time' },
        { 项目名称: 'project_name' },
        { 供应商: 'supplier_name' },
        { 累计运行量: 'total_run_num', 累计结算运行量: 'total_clearing_num' },
        { '累计结算金额(元)': 'total_clearing_money' },
        { 所属公司: 'firm_name' },
      ],
    },
    search: { status: { title: '在场状态', options: optionsOf(['退场', '进场']) } },
    filter: ({ project_id, contract_id }) => ({ project_id, procurement_contract_id: contract_id }),
    body: { can_clearing: 1 },
  }),
})
