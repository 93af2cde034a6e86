import { definePickers, picker } from '@/records/definePicker'
import type { Amount, Filed, Id } from '@/records/family'
import { approvedOfProject } from '../bills'

interface SublettingLabour extends Filed {
  subletting_title: string
  project_name: string
  supplier: Id
  supplier_name: string
  register_money: Amount
  filling_time: string
}

export default definePickers({
  index: picker<SublettingLabour>({
    title: '零星劳务单选择',
    event: 'choose-labour',
    url: '/project/subletting/labour/list',
    shown: 'subletting_title',
    card: {
      rows: [
        { 项目名称: 'project_name' },
        { 供应商: 'supplier_name' },
        { '登记金额(元)': 'register_money', 填报日期: 'filling_time' },
        { 登记日期: 'createtime', 填报人: 'creator_name' },
        { 所属公司: 'firm_name' },
      ],
    },
    fields: { supplier: { from: 'supplier' } },
    search: 'subletting_labour',
    ...approvedOfProject,
  }),
})
