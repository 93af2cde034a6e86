import { type Call, type Data, defineCalls, nest } from '../define'
import { entriesOfFirm, subjects, type Trade, trade, written } from '../ledger'

/** The dictionaries of subjects, in the order in which the app shows and numbers them. */
const groups = ['retainage_subject_type', 'withhold_subject_type', ...subjects]
/** The filter `funds_type` has this value for the first of the groups, and the next numbers for the others. */
const first = 99998

/** All movements through the company's accounts, the newest first. */
function trades(call: Call) {
  const { funds_type } = { ...call.body, ...call.body.search_field }
  const to = groups.find(group => call.find(group, funds_type))
  const group = to ? undefined : groups[Number(funds_type) - first]
  const rows = entriesOfFirm(call, '').map(entry => ({
    ...trade(entry),
    firm_id: call.find('firm_account', entry.account)?.firm_id,
  }))
  const { list, ...page } = call.page(rows, call.body, {
    range: 'trade_time',
    references: [
      { field: 'firm_account', to: 'firm_account', name: 'firm_account_name' },
      { field: 'firm_id', to: 'firm', name: 'firm_name' },
      ...(to ? [{ field: 'funds_type', to, name: 'funds_type_name' }] : []),
    ],
    filters: {
      trade_type: ({ trade_money }, type) => type === '0' || (type === '1') === Number(trade_money) > 0,
      status: ({ firm_account }, status) =>
        String(call.find('firm_account', firm_account)?.status) === status,
      ...(group && { funds_type: (row: Data) => call.find(group, row.funds_type) }),
    },
  })
  return { ...page, list: list.map((row: Trade) => written(call, row)) }
}

export default defineCalls({
  '/finance/account/trade/list': ['financeManagement/trade', trades],
  '/basics/type/all': [
    '',
    call =>
      [call.body.type].flat().flatMap(marking => {
        const kind = groups.includes(marking) && call.kinds.get(marking)
        return kind ? { id: -1, name: kind.name, children: nest(call.all(kind.marking)) } : []
      }),
  ],
})
