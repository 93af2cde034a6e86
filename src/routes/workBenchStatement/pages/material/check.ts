import { materialReport } from '../../materials'

export default materialReport('check', {
  title: '材料盘点报表',
  document: {
    主题: 'check_theme',
    项目名称: 'project_name',
    盘点日期: 'check_time',
    盘点人: 'check_man_name',
  },
  line: {
    账存数量: { count: 'before_stock_count' },
    盘点数量: { count: 'later_stock_count' },
    '盘亏/盘盈': { count: 'check_count' },
  },
})
