import { definePickers, picker } from '@/records/definePicker'
import { type Demand, demandRows, type Material, materialRows, materialTitle } from '../materials'

/** The documents whose lines can be picked. `type` in the query is the index. */
const sources = [
  ['plan', '材料计划选择'],
  ['brauch', '需用申请选择'],
  ['enquiry', '询价明细选择'],
  ['buy', '采购明细选择'],
  ['put', '入库明细选择'],
  ['out', '出库明细选择'],
] as const
const sourceOf = (type = '0') => sources[Number(type)] ?? sources[0]

/** Parses further conditions, sent as JSON in the query. */
function conditions(params = '{}'): object {
  try {
    return JSON.parse(params)
  } catch {
    return {}
  }
}

export default definePickers({
  index: picker<Material & Demand>({
    title: ({ type }) => sourceOf(type)[1],
    url: ({ type }) => `/project/material/${sourceOf(type)[0]}/item/list`,
    several: true,
    card: ({ type = '0' }) => ({
      title: materialTitle,
      rows: type === '0' ? [...materialRows, ...demandRows] : materialRows,
    }),
    search: {
      name: { title: '物品名称' },
      type_id: { title: '物品类别', from: 'materials_type' },
      number: { title: '编号' },
      spec: { title: '规格型号' },
    },
    flat: true,
    filter: ({ project_id, params }) => ({ id: project_id, ...conditions(params) }),
  }),
})
