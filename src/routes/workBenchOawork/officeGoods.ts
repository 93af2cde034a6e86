import type { Pickers } from '@/forms/pickerTable'
import type { Id } from '@/records/record'

/* The lines of purchases, requisitions and receipts of office goods. */

export interface GoodsLine {
  /** The id of the goods, not of the line. */
  id: Id
  goods_id: Id
  name: Id
  brand: Id
  unit: Id
  remark: Id
}

/** Creates a line from the chosen goods, or from the chosen line of a purchase. */
export const lineOf = ({ id, name, brand, unit, remark }: Pickers['goods' | 'goods_buy_item']['record']) => ({
  ...{ id, goods_id: id, name, brand, unit },
  remark: remark || '',
})

/** Adds `goods_id`, which is needed to save a line. Stored lines have the goods in `id`. */
export const withGoods = <Line extends GoodsLine>(line: Line) => ({
  ...line,
  goods_id: line.id || line.goods_id,
})
/** The fields with which a line is saved. Without `id`, which the server would take for the id of the line. */
export const onlyGoods = <Line extends GoodsLine>(line: Line, ...amounts: readonly (keyof Line)[]) => ({
  goods_id: line.id || line.goods_id,
  ...Object.fromEntries(amounts.map(name => [name, line[name] || 0])),
  remark: line.remark || '',
})

export const goodsColumns = { 物品名称: 'name', '品牌/规格': 'brand', 计量单位: 'unit' } as const

const shown = (title: string) => ({ title, kind: 'disabledInput' }) as const
/** The goods in the editor of a line, read-only. */
export const goodsFields = {
  name: shown('物品名称'),
  brand: shown('品牌/规格'),
  unit: shown('计量单位'),
} as const
export const entered = (title: string) => ({ title, kind: 'inputNumber', required: true }) as const
