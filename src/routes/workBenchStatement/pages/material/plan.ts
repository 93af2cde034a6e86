import { materialReport } from '../../materials'

export default materialReport('plan', {
  title: '材料计划明细报表',
  theme: '计划主题',
  document: {
    计划主题: 'plan_theme',
    项目名称: 'project_name',
    总金额: { money: 'total_plan_money' },
    编制日期: 'createtime',
    编制人: 'creator_name',
  },
  line: {
    单价: { price: 'plan_price' },
    计划量: { count: 'plan_count' },
    计划总金额: { money: 'plan_money' },
  },
})
