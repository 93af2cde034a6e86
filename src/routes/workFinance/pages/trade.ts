import { readApi } from '@/api'
import type { DictionaryEntry } from '@/api/dictionaries'
import { wholeList } from '@/api/records'
import { defineRecord } from '@/records/defineRecord'
import type { Amount, Filed, Id } from '@/records/record'
import { enableStatusLabels, optionsOf } from '@/utils/labels'
import { money } from '@/utils/money'
import { setPidOptions } from '@/utils/trees'
import { type Caused, causeOf } from '../causes'

/** A transaction of an account, and the record that caused it. */
interface Trade extends Filed, Caused {
  trade_type: Id
  trade_time: string
  trade_money: Amount
  trade_object: string
  funds_type: Id
  funds_type_name: string
  firm_account: Id
  /** The name of the account. */
  name: string
  bank: string
  bank_account: string
  status: number
  time: string
}

const type = ['retainage', 'withhold', 'pro_inc', 'pro_exp', 'other_inc', 'other_exp'].map(
  kind => `${kind}_subject_type`,
)

/** The subjects of all kinds. The kinds all have the id -1, so they get the ids that the server expects in a search. */
async function listSubjects() {
  const body = { ...wholeList, firm_id: '', type }
  const kinds = await readApi<DictionaryEntry[]>('/basics/type/all', body)
  let next = 99998
  return setPidOptions(kinds.map(kind => (Number(kind.id) === -1 ? { ...kind, id: next++ } : kind)))
}

export default defineRecord<Trade>({
  name: '交易明细',
  api: '/finance/account/trade',
  right: 'financeManagement/trade',
  titles: { list: '交易明细' },

  card: {
    title: ({ trade_time, funds_type_name }) => [trade_time, funds_type_name].filter(Boolean).join('_'),
    badge: ({ trade_money }) => [
      `${money(trade_money)}(元)`,
      Number(trade_money) > 0 ? '#01aa3f' : '#f56c6c',
    ],
    rows: [
      {
        账户名称: ({ firm_name, name, bank, bank_account }) =>
          [firm_name, name, bank, bank_account].filter(Boolean).join('-'),
      },
      { 交易对象: 'trade_object' },
      { 经办人: 'creator_name' },
      { 所属公司: 'firm_name' },
    ],
  },

  list: {
    search: {
      trade_type: {
        title: '交易类型',
        kind: 'radio',
        value: 0,
        options: optionsOf(['全部', '收入', '支出']),
      },
      firm_id: { title: '所属公司' },
      status: { title: '账户状态', options: optionsOf(enableStatusLabels) },
      firm_account: { title: '资金账户', from: 'account' },
      trade_object: { title: '交易对象' },
      funds_type: { title: '款项科目', options: listSubjects },
      time: { title: '交易日期', kind: 'dateRange' },
    },
    opens: trade => causeOf(trade),
    deletes: 'none',
    fresh: true,
    readOnly: true,
  },
})
