import { definePickers, picker } from '@/records/definePicker'
import type { Amount, Filed, Id } from '@/records/family'
import { approvedOfProject } from '../bills'

interface SublettingProgress extends Filed {
  theme: string
  project_name: string
  procurement_contract_id: Id
  contract_name: string
  supplier: Id
  supplier_name: string
  apply_money: Amount
  check_money: Amount
  filling_time: string
}

export default definePickers({
  index: picker<SublettingProgress>({
    title: '进度款申报选择',
    event: 'choose-progress',
    url: '/project/subletting/progress/list',
    shown: 'theme',
    card: {
      rows: [
        { 项目名称: 'project_name' },
        { 关联合同: 'contract_name' },
        { 分包单位: 'supplier_name' },
        { '本次申报金额(元)': 'apply_money', 申报日期: 'filling_time' },
        { '本次核定金额(元)': 'check_money' },
        { 登记日期: 'createtime', 申报人: 'creator_name' },
        { 所属公司: 'firm_name' },
      ],
    },
    fields: { procurement_contract_id: { from: 'procurement_contract' }, supplier: { from: 'supplier' } },
    search: 'subletting_progress',
    ...approvedOfProject,
  }),
})
