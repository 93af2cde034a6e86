import { defineRecord } from '@/records/defineRecord'
import type { AnyFamily, Family } from '@/records/family'
import type { Line, Table } from '@/records/lines'
import type { AnyRecord, Filed, Id, Key, Rows } from '@/records/record'
import { siteBadge } from '@/records/states'
import { optionsOf, yesNoLabels } from '@/utils/labels'
import { type MaterialLine, materialLines, type Section } from './materialLines'

export { linesOf, type MaterialLine } from './materialLines'

export interface MaterialDocument<L = MaterialLine> extends Filed {
  material_detail: string
  item: L[]
}
export interface OfProject<L> extends MaterialDocument<L> {
  project_id: Id
}

interface Kind<T extends Filed, L> extends Pick<Family<T>, 'titles' | 'fields' | 'rules' | 'detail'> {
  kind: string
  name: string
  /** The last part of the right. Default: `kind`. */
  right?: string
  /** The name of the project field, which has to be filled in before lines can be added. Default: project_id. */
  project?: Key<T>
  /** The rows of the card above `registration`. */
  rows: readonly Rows<T>[]
  /** Default: 登记日期, 登记人. */
  registration?: Rows<T>
  lines: Section<T, L>
}

/** Declares a type of document about the materials of a project, with its list, form and detail page. */
export function defineMaterials<T extends MaterialDocument>(declared: Kind<T, Line<T['item']>>) {
  const { kind, name, titles, right = kind, project = 'project_id', rows, registration, ...more } = declared
  const lines = materialLines(kind, project, declared.lines)
  const fields = (more.fields ?? {}) as NonNullable<AnyFamily['fields']>

  return defineRecord<AnyRecord>({
    marking: `material_${kind}` as NonNullable<AnyFamily['marking']>,
    name,
    api: `/project/material/${kind}`,
    right: `sceneMan/material/${right}`,
    titles: { list: name, ...titles },

    fields: {
      supplier: { from: 'supplier' },
      is_out: { options: optionsOf(yesNoLabels), value: 0 },
      ...fields,
      [project]: { from: 'project', ...fields[project] },
    },
    ...(more.rules && { rules: more.rules as NonNullable<AnyFamily['rules']> }),

    card: {
      title: `${kind}_theme`,
      badge: siteBadge,
      rows: [
        ...rows,
        registration ?? { 登记日期: 'createtime', 登记人: 'creator_name' },
        { 所属公司: 'firm_name' },
      ],
    },
    form: { lines: { item: lines } },
    detail: {
      ...(more.detail as AnyFamily['detail']),
      tables: { item: { ...lines, ...declared.lines.shown } as Table<AnyRecord> },
    },
  })
}
