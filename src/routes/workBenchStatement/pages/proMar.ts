import { wholeList } from '@/api/records'
import { defineReport } from '@/records/defineReport'
import { type Deposits, deposits, projectLink, projectStatus, searched } from '../finance'

export default defineReport<Deposits>({
  title: '项目保证金管理表',
  url: '/finance/report/finance/pro_mar/list',
  body: wholeList,
  search: searched,
  columns: {
    项目名称: projectLink,
    项目属性: 'property',
    项目状态: projectStatus,
    ...deposits,
    业务负责人: 'principal_name',
    建设单位: 'owner_unit_name',
  },
  total: '项目名称',
})
