import { materialReport } from '../../materials'

export default materialReport('clearing', {
  title: '材料结算报表',
  document: {
    主题: 'clearing_theme',
    项目名称: 'project_name',
    入库单: 'put_theme',
    结算金额: { money: 'total_clearing_money' },
    结算日期: 'clearing_time',
    结算人: 'clearing_man_name',
  },
  line: {
    单价: { price: 'clearing_price' },
    本次结算数量: { count: 'clearing_count' },
    总金额: { money: 'clearing_money' },
  },
})
