import { materialReport } from '../../materials'

export default materialReport('brauch', {
  title: '需用申请明细报表',
  document: {
    需用主题: 'brauch_theme',
    项目名称: 'project_name',
    编制日期: 'createtime',
    编制人: 'creator_name',
  },
  line: {
    总计划量: { count: 'total_plan_count' },
    历史需要计划申请量: { count: 'history_brauch_count' },
    '已采购数量[含审批中]': { count: 'buy_count' },
  },
})
