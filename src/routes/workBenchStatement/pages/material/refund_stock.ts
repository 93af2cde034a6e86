import { materialReport } from '../../materials'

export default materialReport('refund_stock', {
  title: '材料退库报表',
  document: {
    主题: 'refund_stock_theme',
    项目名称: 'project_name',
    出库单: 'out_theme',
    退库日期: 'refund_stock_time',
    退库人: 'refund_stock_man_name',
  },
  line: {
    出库单数量: { count: 'out_count' },
    本次退库数量: { count: 'refund_stock_count' },
  },
})
