import { wholeList } from '@/api/records'
import { defineReport } from '@/records/defineReport'
import { type Deposits, deposits, searched } from '../finance'

export default defineReport<Deposits & { tender_type_name: string }>({
  title: '投标保证金管理表',
  url: '/finance/report/finance/ten_mar/list',
  body: wholeList,
  search: searched,
  columns: {
    项目名称: { text: 'project_name', opens: ({ id }) => ['tender_project', id] },
    项目属性: 'property',
    项目状态: 'tender_type_name',
    ...deposits,
    业务负责人: 'principal_name',
    建设单位: 'owner_unit_name',
  },
  total: '项目名称',
})
