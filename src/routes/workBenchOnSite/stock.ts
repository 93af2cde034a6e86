import type { QueryInput } from '@/platform/pages'
import type { Amount, Filed, Id } from '@/records/record'
import type { Route } from '@/utils/pageTable'

/** A project's stock of a material, and its quantities in each type of document. */
export interface Holding extends Filed, Record<Movement, Amount> {
  project_id: Id
  project_name: string
  material_id: Id
  name: string
  number: string
  type_name: string
  spec: string
  unit: string
  stock_count: Amount
  /** Only for the search: the name, and whether any stock is left. */
  material_detail: string
  exist_stock: number
}
type Movement = `${(typeof reports)[number][1]}_count`

/** The quantities, each with the report that lists the documents behind it. */
const reports = [
  ['计划数量', 'plan'],
  ['需用申请数量', 'brauch'],
  ['采购数量', 'buy'],
  ['入库数量', 'put'],
  ['出库数量', 'out'],
  ['退库数量', 'refund_stock'],
  ['退货数量', 'refund_goods'],
  ['结算数量', 'clearing'],
  ['盘盈/盘亏', 'check'],
  ['调出数量', 'allot_out'],
  ['调入数量', 'allot_put'],
  ['期初数量', 'initial'],
] as const

interface Row {
  label: string
  field: keyof Holding
  /** The page that a tap opens. */
  route?: Route
  query?: QueryInput
}

/** The rows on the detail page of a holding. */
export function movements({ project_id, project_name, material_id, name }: Holding): Row[] {
  const material = { material_id, material_name: name }
  return [
    {
      label: '项目名称',
      field: 'project_name',
      route: 'subPages/pages/project/index',
      query: { marking: 'project_list', id: project_id },
    },
    {
      label: '材料名称',
      field: 'name',
      route: 'workBenchBasics/pages/materials/look',
      query: { title: '物资基础库查看', marking: 'basics_material', id: material_id },
    },
    { label: '材料类型', field: 'type_name' },
    { label: '材料编号', field: 'number' },
    { label: '规格型号', field: 'spec' },
    { label: '单位', field: 'unit' },
    { label: '库存数量', field: 'stock_count' },
    ...reports.map(([label, kind]): Row => {
      // Transfers have two projects: `out_project_id` and `put_project_id`.
      const isTransfer = kind === 'allot_out' || kind === 'allot_put'
      const prefix = isTransfer ? `${kind.replace('allot_', '')}_` : ''
      return {
        label,
        field: `${kind}_count`,
        route: `workBenchStatement/pages/material/${isTransfer ? 'allot' : kind}/index`,
        query: {
          ...material,
          [`${prefix}project_id`]: project_id,
          [`${prefix}project_name`]: project_name,
        },
      }
    }),
  ]
}

/** Parses the holding that the list passes in the query, as JSON. */
export function readHolding(item = ''): Holding | undefined {
  try {
    const held = JSON.parse(item)
    return held?.material_id ? held : undefined
  } catch {
    return undefined
  }
}
