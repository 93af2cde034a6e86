import type { Decimal } from 'decimal.js'
import type { Call } from './declarations'
import { amount, type Data, ids, linesOf } from './values'

/** The quantities of a material in a project. */
interface Holding extends Data {
  id: string
  project_id: number
  material_id: number
}

/**
 * The quantities of each material in a project: name, whether it adds to the stock or reduces it, the kind of document
 * that it sums up, and the field with the project (default: project_id).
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
export const isStock = (kind: string) => counted.some(([, stock, of]) => stock && of === kind)
const nothing = { stock_count: 0, ...Object.fromEntries(counted.map(([name]) => [name, 0])) }

/** Adds up the quantities in documents by material and the id in `field`, starting from the sums in `before`. */
function sumsOf(
  documents: readonly Data[],
  kind: string,
  field: string,
  before: ReadonlyMap<string, Decimal> = new Map(),
) {
  const sums = new Map(before)
  for (const { item, [field]: id } of documents)
    for (const { material_id, [`${kind}_count`]: count } of linesOf(item)) {
      const key = `${Number(id)}-${material_id}`
      sums.set(key, amount(count).plus(sums.get(key) ?? 0))
    }
  return sums as ReadonlyMap<string, Decimal>
}

/** The materials of all projects, computed from the approved documents and those in `added`. */
export class Stock {
  constructor(
    private readonly call: Call,
    private readonly added: { readonly [kind: string]: readonly Data[] } = {},
  ) {}

  #holdings: ReadonlyMap<string, Holding> | undefined
  get holdings() {
    this.#holdings ??= this.#count()
    return this.#holdings
  }
  #count() {
    const holdings = new Map<string, Holding>()
    for (const [name, stock, kind, project = 'project_id'] of counted)
      for (const [id, count] of this.#sumsBy(kind, project)) {
        const [project_id = 0, material_id = 0] = id.split('-').map(Number)
        const held: Holding = holdings.get(id) ?? { ...nothing, id, project_id, material_id }
        held[name] = count.toNumber()
        held.stock_count = count.times(stock).plus(held.stock_count).toNumber()
        holdings.set(id, held)
      }
    return holdings
  }

  /** All quantities of a material in a project. */
  of(project_id: unknown, material_id: unknown): Data {
    return this.holdings.get(`${project_id}-${material_id}`) ?? nothing
  }
  /** The quantity of a material in documents of a kind, approved or `added`, that have a `wanted` id in `field`. */
  counted(kind: string, field: string, wanted: unknown, material_id: unknown): Decimal {
    const sums = this.#sumsBy(kind, field)
    return [...new Set(ids(wanted))].reduce(
      (total, id) => total.plus(sums.get(`${id}-${material_id}`) ?? 0),
      amount(0),
    )
  }
  /** Cached sums, because lists ask for one document after the other. */
  readonly #known = new Map<string, ReadonlyMap<string, Decimal>>()
  #sumsBy(kind: string, field: string) {
    const sums = this.#known.get(`${kind} ${field}`) ?? this.#sum(kind, field)
    this.#known.set(`${kind} ${field}`, sums)
    return sums
  }
  #sum(kind: string, field: string) {
    const approved = this.call.cachedForAll(`${kind} counted by ${field}`, call =>
      sumsOf(
        call
          .stored(`material_${kind}`)
          .flatMap(({ id, approve_status, data }) => (approve_status === 99 ? { ...data, id } : [])),
        kind,
        field,
      ),
    )
    const added = this.added[kind]
    return added ? sumsOf(added, kind, field, approved) : approved
  }
  /** The quantity of a material in one document, approved or not; undefined if the document doesn't have it. */
  within(kind: string, id: unknown, material_id: unknown) {
    const document = this.call.find(`material_${kind}`, id)
    return document && sumsOf([document], kind, 'id').get(`${document.id}-${material_id}`)
  }
  /** The quantity that a requisition still needs: neither ordered yet nor moved there from another project. */
  toBuy(brauch_id: unknown, material_id: unknown) {
    return this.counted('brauch', 'id', brauch_id, material_id)
      .minus(this.ordered(brauch_id, material_id))
      .minus(this.counted('allot', 'brauch_id', brauch_id, material_id))
  }
  /** The quantity ordered for a requisition, directly or after an enquiry. */
  ordered(brauch_id: unknown, material_id: unknown) {
    const enquiries = this.call.all('material_enquiry', { brauch_id }).map(({ id }) => id)
    return this.counted('buy', 'source_bills_id', [brauch_id, ...enquiries], material_id)
  }
}

export const stockOf = (call: Call) => call.cachedForCall('stock', () => new Stock(call))

/** What lines and pickers show of a material: the quantities planned, requested, bought, received and in stock. */
export const totals = ({ plan_count, brauch_count, buy_count, put_count, stock_count }: Data) => ({
  total_plan: plan_count,
  total_brauch: brauch_count,
  total_buy: buy_count,
  total_put: put_count,
  total_stock_count: stock_count,
  later_stock_count: stock_count,
})
