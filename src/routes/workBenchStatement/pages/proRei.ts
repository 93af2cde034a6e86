import { wholeList } from '@/api/records'
import { defineReport } from '@/records/defineReport'
import type { Amount } from '@/records/record'
import { type ProjectRow, projectLink, searched } from '../finance'

interface Claims extends ProjectRow {
  creator_name: string
  pay_money: Amount
  reimburse_money: Amount
  paid_money: Amount
  not_paid_money: Amount
}

const { firm_id, project_name, property, owner_unit } = searched

export default defineReport<Claims>({
  title: '项目费用报销管理表',
  url: '/finance/report/finance/pro_rei/list',
  body: wholeList,
  search: {
    firm_id,
    project_name,
    property,
    creator: { title: '报销申请人', from: 'staff' },
    owner_unit,
  },
  columns: {
    项目名称: projectLink,
    报销申请人: 'creator_name',
    '申请金额(元)': { money: 'pay_money' },
    '实际报销金额(元)': { money: 'reimburse_money' },
    '已支付(元)': { money: 'paid_money' },
    '剩余待支付(元)': { money: 'not_paid_money' },
  },
  total: '项目名称',
})
