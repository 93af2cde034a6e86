import type { Decimal } from 'decimal.js'
import {
  amount,
  type Call,
  type Data,
  type Declaration,
  dateRange,
  defineType,
  type Field,
  files,
  fixed,
  input,
  needSameProject,
  number,
  ofProject,
  only,
  partner,
  pick,
  refuse,
  remark,
  select,
  sum,
} from './define'
import { isStock, Stock, stockOf, totals } from './stock'

interface Document extends Omit<Partial<Declaration>, 'search' | 'seeds'> {
  /** Its fields between the project and the remark. */
  form: readonly Field[]
  /** The fields that refer to its projects. Default: `ofProject`. */
  projects?: readonly Field[]
  /** The title of its total, the sum of quantity × price of its lines. Default: it has no total. */
  money?: string
  /** The line field with the quantity that was entered. Default: `KIND_count`. */
  count?: string
  /** Further search fields. */
  search?: readonly (string | Field)[]
  /** The title of its date, `KIND_time`, in the search. Default: searches use `createtime`. */
  dated?: string
  /** Figures of a line from the stock and other documents. They are stored on approval and don't change after that. */
  figures?: (line: Data, document: Data, stock: Stock) => Data
  /** Sums that must not exceed others, each with its name. `stock` includes the document itself. */
  caps?: (material_id: unknown, document: Data, stock: Stock) => readonly Cap[]
  /** Further fields of its lines for users who choose among them. */
  offers?: (line: Data, document: Data, stock: Stock, request: Data) => Data
  /** Their lines are written as `[material, quantity, price, further fields]`. */
  seeds?: readonly Seed[]
}
type Seed = Data & {
  item: readonly (readonly [material: string, count: number, price?: string, more?: Data])[]
}
type Cap = readonly [sum: string, quantity: Decimal, cap: string, most: Decimal]

export const supplier = (title = '供应商') => pick('supplier', title, partner, { required: true })
export const yesNo = (name: string, title: string) => select(name, title, ['否', '是'], { value: '0' })

const isDocument = ({ to }: Field) => [to].flat().some(marking => marking?.startsWith('material_'))

/**
 * A document about the materials of a project, such as a plan, a requisition or a receipt. Later documents can take
 * over its lines.
 */
export function materialDocument(kind: string, name: string, declared: Document) {
  const { form, money, count = `${kind}_count`, search = [], dated, ...more } = declared
  const { projects = [ofProject], figures, caps, offers, seeds = [], ...type } = more
  const marking = `material_${kind}`
  const sources = form.filter(isDocument)

  const completed = (document: Data, call: Call) =>
    document.item.map((line: Data) => ({ ...line, ...figures?.(line, document, stockOf(call)) }))

  return defineType({
    marking,
    name,
    api: `/project/material/${kind}`,
    approval: true,
    ...type,
    form: [
      input(`${kind}_theme`, '主题', { required: true }),
      ...projects,
      ...form,
      ...(money ? [fixed(`total_${kind}_money`, money, { value: '0.00' })] : []),
      remark(),
      files(),
    ],
    search: [
      `${kind}_theme`,
      ...projects.map(field => field.name),
      ...search,
      'firm_id',
      'approve_status',
      dated ? dateRange('time', dated) : 'createtime',
    ],
    ...(dated && { range: `${kind}_time` }),
    lines: {
      item: [
        pick('material_id', '材料', 'basics_material'),
        // Quantities that are counted in the store or offered by a supplier can be 0.
        number(count, '数量', count === `${kind}_count` ? { positive: true } : {}),
        ...(money ? [number(`${kind}_price`, '单价'), number(`${kind}_tax`, '税率', { max: 100 })] : []),
      ],
    },
    names: Object.fromEntries(
      sources
        .filter(({ name }) => name !== 'source_bills_id')
        .map(({ name }) => [name, name.replace('_id', '_theme')]),
    ),
    derived: {
      item: (document, call) => (document.approve_status === 99 ? document.item : completed(document, call)),
      material_detail: ({ item }) => item.map((line: Data) => line.name).join('、'),
      ...(money && { [`total_${kind}_money`]: ({ item }) => sum(item, `${kind}_money`) }),
      ...type.derived,
    },
    beforeSave(document, call, before) {
      type.beforeSave?.(document, call, before)
      const project_id = document[projects.at(-1)?.name ?? '']
      for (const { name, title, to } of sources)
        for (const marking of [to ?? []].flat())
          needSameProject(title, call.find(marking, document[name]), { project_id })
      for (const line of document.item) {
        Object.assign(line, only(call.find('basics_material', line.material_id) ?? line, known))
        if (money)
          line[`${kind}_money`] = amount(line[count])
            .times(amount(line[`${kind}_price`]))
            .toFixed(2)
      }
    },
    kept: ({ item }) =>
      isStock(kind) && item.some((line: Data) => Number(line[`${kind}_count`])) && '库存已变动，不能删除',
    limits(document, call) {
      type.limits?.(document, call)
      if (!document.item.length) refuse('请添加材料明细')
      const after = new Stock(call, { [kind]: [document] })
      for (const { material_id, name } of document.item) {
        const { unit = '' } = call.find('basics_material', material_id) ?? {}
        for (const project of projects) {
          const rest = amount(after.of(document[project.name], material_id).stock_count)
          if (rest.lt(0)) refuse(`${name}库存不足，还差${rest.neg()}${unit}`)
        }
        for (const [sum, quantity, cap, most] of caps?.(material_id, document, after) ?? [])
          if (quantity.gt(most)) refuse(`${name}的${sum}${quantity}${unit}大于${cap}${most}${unit}`)
      }
    },
    /** Stores the current figures in the lines, so that they don't change any more. */
    approved(document, call) {
      let item: Data[] = []
      call.without(document, () => {
        item = completed(document, call)
      })
      call.change(document, { item })
    },
    reads: {
      'item/list': call => lines(call, call.body.id ? [call.record(marking, call.body.id)] : [], offers),
      ...type.reads,
    },
    seeds: seeds.map(({ item, ...seed }) => ({
      ...seed,
      item: item.map(([material_id, quantity, price, more]) => ({
        ...{ material_id, [count]: quantity, remark: '' },
        ...(price && { [`${kind}_price`]: price }),
        ...more,
      })),
    })),
  })
}

const known = ['name', 'type_name', 'brand', 'number', 'spec', 'unit']

/** The lines of documents to choose from, each with the project's totals of its material. */
export function lines(call: Call, documents: readonly Data[], offers?: Document['offers']) {
  const { id, out_project_id, ...request } = call.body
  const stock = stockOf(call)
  const rows = documents.flatMap(document =>
    document.item.map((line: Data) => ({
      ...line,
      type_id: call.find('basics_material', line.material_id)?.type_id,
      ...totals(stock.of(document.project_id, line.material_id)),
      ...offers?.(line, document, stock, call.body),
    })),
  )
  return call.page(rows, request, call.kinds.get('basics_material'))
}

/** 1 if an approved document has lines, and nothing is left of any of them. */
export const isDone = ({ approve_status, item }: Data, left: (line: Data) => Decimal) =>
  Number(approve_status === 99 && item.length > 0 && item.every((line: Data) => !left(line).gt(0)))

/** Formats a quantity exactly, with at least two decimals. */
export const quantity = (value: Decimal) => value.toFixed(Math.max(2, value.decimalPlaces()))
