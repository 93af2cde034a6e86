import { materialReport } from '../../materials'

export default materialReport('initial', {
  title: '材料初期报表',
  document: {
    主题: 'initial_theme',
    项目名称: 'project_name',
    '入库金额(元)': { money: 'total_initial_money' },
    入库日期: 'initial_time',
    录入人: 'initial_man_name',
  },
  line: {
    数量: { count: 'initial_count' },
    单价: { price: 'initial_price' },
    小计: { money: 'initial_money' },
  },
})
