import { materialReport } from '../../materials'

export default materialReport('put', {
  title: '材料入库报表',
  document: {
    主题: 'put_theme',
    项目名称: 'project_name',
    供应商: 'supplier_name',
    采购订单: 'buy_theme',
    入库日期: 'put_time',
    入库人: 'put_man_name',
  },
  line: {
    入库数量: { count: 'put_count' },
    采购单价: { price: 'put_price' },
    合计金额: { money: 'put_money' },
    退货数量: { count: 'refund_goods_count' },
    '已结算数量【含审批中】': { count: 'clearing_count' },
    结算状态: ({ clearing_status }) => ['未完成', '已完成'][clearing_status],
  },
})
