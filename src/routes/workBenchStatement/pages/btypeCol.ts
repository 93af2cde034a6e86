import { wholeList } from '@/api/records'
import { defineReport } from '@/records/defineReport'
import type { Amount } from '@/records/record'
import { optionsOf, partnerTypeLabels } from '@/utils/labels'
import { searched } from '../finance'

interface Business {
  name: string
  type_name: string
  open_inv_money: Amount
  rec_inv_money: Amount
  rec_money: Amount
  pay_money: Amount
  paid_money: Amount
  ought_money: Amount
  not_pay_money: Amount
}

export default defineReport<Business>({
  title: '往来单位汇总',
  url: '/finance/report/finance/btype_col/list',
  body: wholeList,
  search: {
    name: { title: '单位名称' },
    firm_id: searched.firm_id,
    type_id: { title: '往来单位属性', options: optionsOf(partnerTypeLabels, String) },
    time: searched.time,
  },
  columns: {
    往来单位: 'name',
    单位类型: 'type_name',
    '累计开票(元)': { money: 'open_inv_money' },
    '累计收票(元)': { money: 'rec_inv_money' },
    '累计收款(元)': { money: 'rec_money' },
    '申请付款(元)': { money: 'pay_money' },
    '实际付款(元)': { money: 'paid_money' },
    '应收(元)': { money: 'ought_money' },
    '应付(元)': { money: 'not_pay_money' },
  },
  total: '往来单位',
})
