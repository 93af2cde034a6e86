import { defineRecord } from '@/records/defineRecord'
import type { Amount, Filed, Id } from '@/records/record'
import { siteBadge } from '@/records/states'

interface LabourOrder extends Filed {
  subletting_title: string
  project_id: Id
  supplier: Id
  register_money: Amount
  filling_time: string
}

export default defineRecord<LabourOrder>({
  marking: 'subletting_labour',
  name: '零星劳务单',
  api: '/project/subletting/labour',
  // Uses the right for finished subcontracts.
  right: 'sceneMan/majorSubpackage/subpackageComplete',

  fields: { project_id: { from: 'project' }, supplier: { from: 'supplier' } },

  card: {
    title: 'subletting_title',
    badge: siteBadge,
    rows: [
      { 项目名称: 'project_id' },
      { 供应商: 'supplier' },
      { '登记金额(元)': 'register_money', 填报日期: 'filling_time' },
      { 登记日期: 'createtime', 填报人: 'creator_name' },
      { 所属公司: 'firm_name' },
    ],
  },
})
