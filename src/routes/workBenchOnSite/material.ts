import { recordApi } from '@/api/records'
import type { Pickers } from '@/forms/pickers'
import type { Filed, Id, Lines, OwnFields, Rows } from '@/records/family'

/** A document about the materials of a project. */
export interface MaterialDocument<Line> extends Filed {
  project_id: Id
  material_detail: string
  item: Line[]
}
type Known = Record<'name' | 'type_name' | 'brand' | 'number' | 'spec' | 'unit', Id>
export interface MaterialLine extends Known {
  material_id: Id
  remark: string
}

/** The line for what was chosen: a material itself, or something that names one. */
export const lineOf = ({
  id,
  material_id = id,
  name,
  type_name,
  brand,
  number,
  spec,
  unit,
}: Known & { id: Id; material_id?: Id }): MaterialLine => ({
  ...{ material_id, name, type_name, brand, number, spec, unit },
  remark: '',
})

type Material = Pickers['material']['record']
/** Reads again what the chosen project has of the materials. */
export const followsProject = <Told extends object>(told: (material: Material) => Told) => ({
  async project_id({ project_id }: { project_id: Id }) {
    const all = { page: 1, page_size: 9999, project_id }
    const { data } = await recordApi<Material>('/basics/material').list(all)
    return data.list.map(material => ({ material_id: material.id, ...told(material) }))
  },
})

interface Section<T, L> extends Pick<Lines<T, L>, 'add' | 'follows' | 'computed' | 'totals'> {
  /** The columns between the name and the remark. */
  columns: Rows<L>
  /** What a tap on a line shows between the material and the remark. Default: the columns. */
  popup?: Rows<L>
  /** The title of the editor. */
  title?: string
  /** What it shows of the material besides the usual. */
  more?: Rows<L>
  /** What the user enters, besides a remark. */
  entered: OwnFields<L>
}

/** The lines of such a document. */
export const materialLines = <T, L extends MaterialLine>({
  columns,
  popup = columns,
  title = '材料详情',
  more,
  entered,
  ...section
}: Section<T, L>): Lines<T, L> => ({
  ...section,
  title: '材料明细',
  key: 'material_id',
  popupTitle: '明细',
  columns: { 材料名称: 'name', ...columns, 备注: 'remark' },
  popup: {
    ...{ 材料名称: 'name', 材料编号: 'number', 材料分类: 'type_name', 单位: 'unit', 规格: 'spec' },
    ...popup,
    备注: 'remark',
  },
  editor: {
    title,
    more: { 材料编号: 'number', 型号规格: 'spec', 单位: 'unit', 品牌: 'brand', ...more },
    unfold: '查看材料详细信息',
    fields: {
      name: { title: '物品名称', kind: 'disabledInput', required: true },
      ...entered,
      remark: { title: '备注', kind: 'textarea' },
    },
  },
})
