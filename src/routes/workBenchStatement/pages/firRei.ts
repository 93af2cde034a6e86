import { wholeList } from '@/api/records'
import { defineReport } from '@/records/defineReport'
import type { Amount } from '@/records/record'
import { searched } from '../finance'

interface Claims {
  creator_name: string
  pay_money: Amount
  paid_money: Amount
  not_paid_money: Amount
}

export default defineReport<Claims>({
  title: '公司费用报销管理表',
  url: '/finance/report/finance/fir_rei/list',
  body: wholeList,
  search: {
    firm_id: searched.firm_id,
    creator: { title: '报销申请人', from: 'staff' },
    time: searched.time,
  },
  columns: {
    报销申请人: 'creator_name',
    '申请金额(元)': { money: 'pay_money' },
    '已支付(元)': { money: 'paid_money' },
    '剩余待支付(元)': { money: 'not_paid_money' },
  },
  total: true,
})
