import { materialReport } from '../../materials'

export default materialReport('allot', {
  title: '材料调拨报表',
  theme: '调拨主题',
  projects: {
    out_project_id: { title: '调出项目', from: 'project' },
    put_project_id: { title: '调入项目', from: 'project' },
  },
  document: {
    主题: 'allot_theme',
    调出项目: 'out_project_name',
    调入项目: 'put_project_name',
    需用计划申请单: 'brauch_theme',
    '调拨金额(元)': { money: 'total_allot_money' },
    调拨日期: 'allot_time',
    录入人: 'creator_name',
  },
  line: {
    调拨前需用申请未采购数量: { count: 'before_brauch_count' },
    调拨数量: { count: 'allot_count' },
    调拨后需用申请未采购数量: { count: 'later_brauch_count' },
    单价: { price: 'allot_price' },
    小计: { money: 'allot_money' },
  },
})
