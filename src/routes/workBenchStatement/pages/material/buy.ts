import { materialReport } from '../../materials'

export default materialReport('buy', {
  title: '材料采购报表',
  document: {
    主题: 'buy_theme',
    项目名称: 'project_name',
    供应商: 'supplier_name',
    关联单据: 'source_bills_name',
    采购金额: { money: 'total_buy_money' },
    采购日期: 'createtime',
    采购人: 'creator_name',
  },
  line: {
    总计划量: { count: 'total_plan_count' },
    历史累计采购数量: { count: 'history_buy_count' },
    采购数量: { count: 'buy_count' },
    采购单价: { price: 'buy_price' },
    税率: { count: 'buy_tax' },
    入库数量: { count: 'put_count' },
    退货数量: { count: 'total_refund_goods' },
    总金额: { money: 'buy_money' },
  },
})
