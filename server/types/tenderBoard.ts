import { type Call, type Data, defineCalls, groupBy, sum } from '../define'

/* Statistics on approved tenders. */

/** Groups tenders by the value of a field, in order of appearance. */
const groups = (tenders: readonly Data[], field: string) => [...groupBy(tenders, tender => tender[field])]

/** The number of tenders in each state. */
export const outcomes = (tenders: readonly Data[]) =>
  groups(tenders, 'tender_type_name').map(([name, { length: count }]) => ({ name: name || '未定', count }))

function board(call: Call) {
  const { principal, firm_id, tender_start_time, tender_end_time } = call.body
  const tenders: readonly Data[] = call.page(
    call.all('tender_project', { approve_status: 99 }),
    { search_field: { principal, firm_id, tender_start_time, tender_end_time } },
    call.kinds.get('tender_project'),
  ).list

  const isWon = ({ tender_type }: Data) => Boolean(call.find('tender_type', tender_type)?.won)
  const isTendered = ({ id, tender_time }: Data) =>
    Boolean(tender_time) || call.all('tender_open', { tender_id: id, approve_status: 99 }).length > 0

  const won = tenders.filter(isWon)
  return {
    tender_count: outcomes(tenders),
    outbid_tax: tenders.length && Number(((won.length / tenders.length) * 100).toFixed(2)),
    tender_total: tenders.length,
    tender_kpi: {
      list: groups(tenders, 'principal').map(([, led]) => ({
        principal_name: led[0]?.principal_name,
        count: led.length,
        tb_count: led.filter(isTendered).length,
        zb_count: led.filter(isWon).length,
        contract_money: sum(led.filter(isWon), 'contract_money'),
      })),
    },
  }
}

export default defineCalls({ '/tender/project/chart': ['tender/board', board] })
