import { type Call, type Data, defineCalls } from '../define'
import { Stock, stockOf } from '../stock'

/* Reports on the lines of all approved documents about materials, each with the fields of its document. */

const kinds = [
  'plan',
  'brauch',
  'buy',
  'put',
  'out',
  'refund_stock',
  'clearing',
  'refund_goods',
  'check',
  'allot',
  'initial',
]

/** The stock, including documents that are still in approval. */
const waitingOf = (call: Call) =>
  call.cachedForCall('stock with what waits', () => {
    const waiting = kinds.map(kind => [kind, call.all(`material_${kind}`, { approve_status: 1 })])
    return new Stock(call, Object.fromEntries(waiting))
  })

/** By kind of document: what the report adds to a line, such as figures that still change after the approval. */
const since: {
  readonly [kind: string]: (line: Data, document: Data, stock: Stock, call: Call) => Data
} = {
  brauch: ({ material_id, total_plan }, { id }, _, call) => ({
    total_plan_count: total_plan,
    buy_count: waitingOf(call).ordered(id, material_id).toNumber(),
  }),
  buy: ({ material_id, total_plan, buy_tax }, { id, default_tax }, stock, call) => {
    const receipts = call.all('material_put', { buy_id: id }).map(put => put.id)
    return {
      total_plan_count: total_plan,
      buy_tax: buy_tax ?? default_tax,
      put_count: stock.counted('put', 'buy_id', id, material_id).toNumber(),
      total_refund_goods: stock.counted('refund_goods', 'put_id', receipts, material_id).toNumber(),
    }
  },
  put: ({ material_id }, { id }, stock, call) => ({
    refund_goods_count: stock.counted('refund_goods', 'put_id', id, material_id).toNumber(),
    clearing_count: waitingOf(call).counted('clearing', 'put_id', id, material_id).toNumber(),
  }),
  out: ({ material_id }, { id }, stock) => ({
    refund_stock_count: stock.counted('refund_stock', 'out_id', id, material_id).toNumber(),
  }),
  check: (_, { creator_name }) => ({ check_man_name: creator_name }),
}

/** A line and its document as one row. A proxy, so that a search only calculates the fields that it reads. */
function searched(document: Data, line: Data): Data {
  const both: Data = { ...line, line, document }
  return new Proxy(document, {
    get: (_, name: string) => (name in both ? both : document)[name],
    getOwnPropertyDescriptor: (_, name) =>
      Reflect.getOwnPropertyDescriptor(name in both ? both : document, name),
  })
}

const report = (kind: string) => (call: Call) => {
  const { theme = '', ...request } = call.body
  const marking = `material_${kind}`
  const rows = call
    .all(marking, { approve_status: 99 })
    .flatMap(document =>
      document.item.map((line: Data, place: number) =>
        searched(document, { ...line, id: document.id * 1000 + place }),
      ),
    )
  const { list, ...page } = call.page(rows, { ...request, [`${kind}_theme`]: theme }, call.kinds.get(marking))
  return {
    ...page,
    list: list.map(({ line, document }: Data) => {
      const { item, remark, ...told } = document
      return { ...told, ...line, ...since[kind]?.(line, document, stockOf(call), call) }
    }),
  }
}

/** Users who see the documents can also open their report, as the stock page links to it. */
const rightsOf = (kind: string) => [
  `statement/material/${kind}`,
  `sceneMan/material/${kind.replace(/_(\w)/, (_, letter) => letter.toUpperCase())}`,
]

export default defineCalls(
  Object.fromEntries(kinds.map(kind => [`/project/material/report/${kind}`, [rightsOf(kind), report(kind)]])),
)
