import { type Call, type Data, defineCalls, sum } from '../define'

/* The approved tenders in figures. */

/** In the order in which they first come. */
const groups = (tenders: readonly Data[], field: string) =>
  [...new Set(tenders.map(tender => tender[field]))].map(
    value => [value, tenders.filter(tender => tender[field] === value)] as const,
  )

function board(call: Call) {
  const { principal, firm_id, tender_start_time, tender_end_time } = call.body
  const tenders: readonly Data[] = call.page(
    call.all('tender_project', { approve_status: 99 }),
    { search_field: { principal, firm_id, tender_start_time, tender_end_time } },
    call.kinds.get('tender_project'),
  ).list

  const results = new Map(call.all('tender_type').map(type => [type.id, type]))
  const isWon = ({ tender_type }: Data) => Boolean(results.get(tender_type)?.won)
  const opened = new Set(call.all('tender_open', { approve_status: 99 }).map(({ tender_id }) => tender_id))
  const isTendered = ({ id, tender_time }: Data) => Boolean(tender_time) || opened.has(id)

  const won = tenders.filter(isWon)
  return {
    tender_count: groups(tenders, 'tender_type_name').map(([name, { length: count }]) => ({
      name: name || '未定',
      count,
    })),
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
