import type { Decimal } from 'decimal.js'
import type { Call } from './declarations'
import { amount, type Data, ids } from './values'

/** What a project has of a material. */
interface Holding extends Data {
  id: string
  project_id: number
  material_id: number
}

/**
 * The quantities that the documents of a project count: the name of each, whether it adds to the stock, the kind of
 * document, and the field that names the project.
 */
const counted: readonly [name: string, stock: -1 | 0 | 1, kind: string, project?: string][] = [
  ['plan_count', 0, 'plan'],
  ['brauch_count', 0, 'brauch'],
  ['buy_count', 0, 'buy'],
  ['put_count', 1, 'put'],
  ['out_count', -1, 'out'],
  ['refund_stock_count', 1, 'refund_stock'],
  ['refund_goods_count', -1, 'refund_goods'],
  ['clearing_count', 0, 'clearing'],
  ['check_count', 1, 'check'],
  ['allot_out_count', -1, 'allot', 'out_project_id'],
  ['allot_put_count', 1, 'allot', 'put_project_id'],
  ['initial_count', 1, 'initial'],
]
const nothing = { stock_count: 0, ...Object.fromEntries(counted.map(([name]) => [name, 0])) }

/** The materials of all projects, counted from the approved documents, and perhaps from one that isn't yet. */
export class Stock {
  constructor(
    private readonly call: Call,
    private readonly added: { readonly [kind: string]: readonly Data[] } = {},
  ) {}

  #documents = (kind: string) => [
    ...this.call.all(`material_${kind}`).filter(({ approve_status }) => approve_status === 99),
    ...(this.added[kind] ?? []),
  ]

  #holdings: ReadonlyMap<string, Holding> | undefined
  get holdings() {
    this.#holdings ??= this.#count()
    return this.#holdings
  }
  #count() {
    const holdings = new Map<string, Holding>()
    for (const [name, stock, kind, project = 'project_id'] of counted)
      for (const { item, [project]: project_id } of this.#documents(kind))
        for (const { material_id, [`${kind}_count`]: count } of item) {
          const id = `${project_id}-${material_id}`
          const held: Holding = holdings.get(id) ?? { ...nothing, id, project_id, material_id }
          held[name] = amount(count).plus(held[name]).toNumber()
          held.stock_count = amount(count).times(stock).plus(held.stock_count).toNumber()
          holdings.set(id, held)
        }
    return holdings
  }

  /** All quantities of a material in a project. */
  of(project_id: unknown, material_id: unknown): Data {
    return this.holdings.get(`${project_id}-${material_id}`) ?? nothing
  }
  /** What those documents of a kind count of a material that have one of these ids in the field. */
  counted(kind: string, field: string, wanted: unknown, material_id: unknown): Decimal {
    const sums = this.#sumsBy(kind, field)
    return [...new Set(ids(wanted))].reduce(
      (total, id) => total.plus(sums.get(`${id}-${material_id}`) ?? 0),
      amount(0),
    )
  }
  /** Lists ask for one document after the other. */
  readonly #known = new Map<string, ReadonlyMap<string, Decimal>>()
  #sumsBy(kind: string, field: string) {
    const known = this.#known.get(`${kind} ${field}`)
    if (known) return known
    const sums = new Map<string, Decimal>()
    for (const { item, [field]: id } of this.#documents(kind))
      for (const { material_id, [`${kind}_count`]: count } of item) {
        const key = `${Number(id)}-${material_id}`
        sums.set(key, amount(count).plus(sums.get(key) ?? 0))
      }
    this.#known.set(`${kind} ${field}`, sums)
    return sums
  }
  /** What a requisition asks for and nobody has ordered yet, nor moved there from another project. */
  toBuy(brauch_id: unknown, material_id: unknown) {
    return this.counted('brauch', 'id', brauch_id, material_id)
      .minus(this.ordered(brauch_id, material_id))
      .minus(this.counted('allot', 'brauch_id', brauch_id, material_id))
  }
  /** What has been ordered for a requisition, straight or after an enquiry. */
  ordered(brauch_id: unknown, material_id: unknown) {
    const enquiries = this.call.all('material_enquiry', { brauch_id }).map(({ id }) => id)
    return this.counted('buy', 'source_bills_id', [brauch_id, ...enquiries], material_id)
  }
}

export const stockOf = (call: Call) => call.once('stock', () => new Stock(call))

/** What lines and pickers are told of a material: how much of it the project has planned, requested, bought and in stock. */
export const totals = ({ plan_count, brauch_count, buy_count, put_count, stock_count }: Data) => ({
  total_plan: plan_count,
  total_brauch: brauch_count,
  total_buy: buy_count,
  total_put: put_count,
  total_stock_count: stock_count,
  later_stock_count: stock_count,
})
