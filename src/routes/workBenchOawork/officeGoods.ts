import type { Pickers } from '@/forms/pickerTable'
import type { Id } from '@/records/record'

/* The lines of purchases, requisitions and receipts of office goods. */

export interface GoodsLine {
  /** That of the goods. */
  id: Id
  goods_id: Id
  name: Id
  brand: Id
  unit: Id
  remark: Id
}

/** What a line takes over from the goods, or the line of a purchase, that was chosen. */
export const lineOf = ({ id, name, brand, unit, remark }: Pickers['goods' | 'goods_buy_item']['record']) => ({
  ...{ id, goods_id: id, name, brand, unit },
  remark: remark || '',
})

/** Stored lines name their goods by `id`, and are saved with `goods_id`. */
export const withGoods = <Line extends GoodsLine>(line: Line) => ({
  ...line,
  goods_id: line.id || line.goods_id,
})
/** Lines of a document are saved with these fields. The `id` of the goods would be taken for that of the line. */
export const onlyGoods = <Line extends GoodsLine>(line: Line, ...amounts: readonly (keyof Line)[]) => ({
  goods_id: line.id || line.goods_id,
  ...Object.fromEntries(amounts.map(name => [name, line[name] || 0])),
  remark: line.remark || '',
})

export const goodsColumns = { 物品名称: 'name', '品牌/规格': 'brand', 计量单位: 'unit' } as const

const shown = (title: string) => ({ title, kind: 'disabledInput' }) as const
/** What the editor of a line shows of the goods. */
export const goodsFields = {
  name: shown('物品名称'),
  brand: shown('品牌/规格'),
  unit: shown('计量单位'),
} as const
export const entered = (title: string) => ({ title, kind: 'inputNumber', required: true }) as const
