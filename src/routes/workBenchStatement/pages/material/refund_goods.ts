import { materialReport } from '../../materials'

export default materialReport('refund_goods', {
  title: '材料退货报表',
  document: {
    主题: 'refund_goods_theme',
    项目名称: 'project_name',
    入库单: 'put_theme',
    退货日期: 'refund_goods_time',
    退货人: 'refund_goods_man_name',
  },
  line: {
    入库单数量: { count: 'put_count' },
    退货前库存: { count: 'before_stock_count' },
    本次退货数量: { count: 'refund_goods_count' },
    退货后库存: { count: 'later_stock_count' },
  },
})
