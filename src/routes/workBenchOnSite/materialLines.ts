import type { PickerName, Pickers } from '@/forms/pickerTable'
import type { OwnFields } from '@/records/fields'
import type { AnyLines, Lines, Table } from '@/records/lines'
import type { AnyRecord, Id, Key, Rows } from '@/records/record'
import { product } from '@/utils/money'
import { ofProject } from '../projectFields'

type Known = Record<'name' | 'type_name' | 'brand' | 'number' | 'spec' | 'unit', Id>
/** What every line about a material holds. */
export interface MaterialLine extends Known {
  material_id: Id
  remark: string
}

type From = Extract<PickerName, 'material' | 'material_stock' | `material_${string}_item`>
type Fields<R> = R extends unknown ? keyof R : never
/** What was chosen for a line: a material, or what names one, with the figures that are known of it. */
type Picked = { readonly [Field in Fields<Pickers[From]['record']>]?: Id }

interface Source<T> {
  text: string
  from: From
  when?: (values: T) => boolean
  /** Default: what the project has. */
  query?: (values: T) => object
}
/** The lines of the document that a field names. */
export const linesOf = <T>(text: string, from: From, field: Key<T>): Source<T> => ({
  text,
  from,
  when: values => Number(values[field]) > 0,
  query: values => ({ project_id: values[field] }),
})

export interface Section<T, L> {
  add: readonly Source<T>[]
  /** What a new line takes over from what was chosen. */
  figures?: (picked: Picked) => Partial<L>
  /** What the user enters: a quantity, and its price if the line has an amount. */
  enter: { readonly [title: string]: Key<L> }
  /** What else. */
  fields?: OwnFields<L>
  computed?: Lines<T, L>['computed']
  /** The columns between the name and the remark. */
  columns: Rows<L>
  /** What a tap on a line shows between the material and the remark. Default: the columns. */
  popup?: Rows<L>
  /** The title of the editor. */
  title?: string
  /** What it shows of the material besides the usual. */
  more?: Rows<L>
  /** What the detail page shows differently. */
  shown?: Partial<Table<L>>
}

/** The lines of a kind of document, whose `project` names the store that they are about. */
export function materialLines<T, L>(kind: string, project: string, section: Section<T, L>) {
  const {
    add,
    figures = () => ({}),
    enter,
    fields,
    columns,
    popup = columns,
    title = '材料详情',
    more,
  } = section
  const [count = '', price] = Object.values<string>(enter)
  const money = `${kind}_money`
  const computed: NonNullable<AnyLines['computed']> = {
    ...section.computed,
    ...(price && { [money]: (line: AnyRecord) => product(line[count], line[price]) }),
  }

  const row = ({ id, material_id, name, type_name, brand, number, spec, unit, ...picked }: AnyRecord) => ({
    ...{ material_id: material_id || id, name, type_name, brand, number, spec, unit, remark: '' },
    ...{ [count]: 0, ...(price && { [price]: 0, [money]: 0 }) },
    ...figures(picked),
  })

  const lines: AnyLines = {
    title: '材料明细',
    key: 'material_id',
    popupTitle: '明细',
    columns: { 材料名称: 'name', ...columns, 备注: 'remark' },
    popup: {
      ...{ 材料名称: 'name', 材料编号: 'number', 材料分类: 'type_name', 单位: 'unit', 规格: 'spec' },
      ...popup,
      备注: 'remark',
    },
    add: add.map(source => ({
      query: values => ({ project_id: values[project] }),
      ...(source as object as Pick<Source<AnyRecord>, 'text' | 'from'>),
      needs: { [project]: ofProject.needs.project_id },
      row,
    })),
    editor: {
      title,
      more: { 材料编号: 'number', 型号规格: 'spec', 单位: 'unit', 品牌: 'brand', ...more },
      unfold: '查看材料详细信息',
      fields: {
        name: { title: '物品名称', kind: 'disabledInput', required: true },
        ...Object.fromEntries(
          Object.entries<string>(enter).map(([title, field]) => [
            field,
            { title, kind: 'inputNumber', required: true },
          ]),
        ),
        ...fields,
        remark: { title: '备注', kind: 'textarea' },
      },
    },
    computed,
    ...(price && { totals: { [`total_${money}`]: money } }),
  }

  return lines as Lines<AnyRecord, AnyRecord>
}
