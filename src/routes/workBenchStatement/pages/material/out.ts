import { materialReport } from '../../materials'

export default materialReport('out', {
  title: '材料出库报表',
  document: {
    主题: 'out_theme',
    项目名称: 'project_name',
    出库日期: 'out_time',
    领料人: 'receive_man_name',
  },
  line: {
    出库前库存: { count: 'before_stock_count' },
    出库数量: { count: 'out_count' },
    出库后库存: { count: 'later_stock_count' },
    退库数量: { count: 'refund_stock_count' },
  },
})
