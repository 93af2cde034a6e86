import type { PickerName, Pickers } from '@/forms/pickerTable'
import type { OwnFields } from '@/records/fields'
import type { AnyLines, Lines, Table } from '@/records/lines'
import type { AnyRecord, Id, Key, Rows } from '@/records/record'
import { product } from '@/utils/money'
import { ofProject } from '../projectFields'

type Known = Record<'name' | 'type_name' | 'brand' | 'number' | 'spec' | 'unit', Id>
/** The fields that all lines about materials have. */
export interface MaterialLine extends Known {
  material_id: Id
  remark: string
}

type From = Extract<PickerName, 'material' | 'material_stock' | `material_${string}_item`>
type Fields<R> = R extends unknown ? keyof R : never
/** The record that was picked for a line: a material, the stock of one, or a line of another document. */
type Picked = { readonly [Field in Fields<Pickers[From]['record']>]?: Id }

interface Source<T> {
  text: string
  from: From
  when?: (values: T) => boolean
  /** The query for the picker. Default: the project. */
  query?: (values: T) => object
}
/** Offers the lines of the document whose id is in `field`. */
export const linesOf = <T>(text: string, from: From, field: Key<T>): Source<T> => ({
  text,
  from,
  when: values => Number(values[field]) > 0,
  query: values => ({ project_id: values[field] }),
})

export interface Section<T, L> {
  add: readonly Source<T>[]
  /** The quantities that a new line takes over from the picked record. */
  figures?: (picked: Picked) => Partial<L>
  /** The numbers that the user enters: a quantity, and a price if the line has an amount. */
  enter: { readonly [title: string]: Key<L> }
  /** Further fields that the user enters. */
  fields?: OwnFields<L>
  computed?: Lines<T, L>['computed']
  /** The columns between the name and the remark. */
  columns: Rows<L>
  /** The rows of the detail page's pop-up between the material and the remark. Default: `columns`. */
  popup?: Rows<L>
  /** The title of the editor. */
  title?: string
  /** Further rows about the material in the editor. */
  more?: Rows<L>
  /** Options of the table that differ on the detail page. */
  shown?: Partial<Table<L>>
}

/**
 * The lines of a document about materials. `project` is the name of its project field, which has to be filled in before
 * lines can be added.
 */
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
