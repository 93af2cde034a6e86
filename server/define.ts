import type { Call, Calls, Declaration } from './declarations'
import { input, number, radio, remark } from './fields'
import { type Data, refuse } from './values'

/* What all files in types/ need. */

export type { Call, Declaration, Guarded } from './declarations'
export * from './fields'
export {
  amount,
  type Data,
  day,
  groupBy,
  ids,
  linesOf,
  needApproved,
  needSameProject,
  nest,
  only,
  refuse,
  sum,
} from './values'

/** A record type: everything the server needs to keep, list, search and approve its records. */
export const defineType = (type: Declaration) => type

/** Calls that belong to no record type, such as reports: full paths, each with the right that it needs. */
export const defineCalls = (calls: Calls['calls']): Calls => ({ calls })

/** Derived fields with values of a referenced record: `const ofTeam = fieldsOf('labour_team', 'team_id')`. */
export const fieldsOf = (marking: string, by: string) => (field: string) => (record: Data, call: Call) =>
  call.find(marking, record[by])?.[field] ?? ''

/** Derived fields that are stored on approval, so that later changes to other records don't affect them. */
export function copied(
  fields: NonNullable<Declaration['derived']>,
): Required<Pick<Declaration, 'derived' | 'approved'>> {
  return {
    derived: Object.fromEntries(
      Object.entries(fields).map(([field, now]) => [
        field,
        (record: Data, call: Call) =>
          Math.abs(record.approve_status) === 99 ? record[field] : now(record, call),
      ]),
    ),
    approved: (record, call) => {
      let found: Data = {}
      call.without(record, () => {
        found = Object.fromEntries(Object.entries(fields).map(([field, now]) => [field, now(record, call)]))
      })
      call.change(record, found)
    },
  }
}

type Entries = readonly (string | Data)[] | { readonly [name: string]: Entries }

/**
 * A dictionary under /basics/MARKING that everybody can read and the holders of `right` can edit. Its entries are
 * names, records, or names with the entries below them.
 */
export const defineDictionaryType = (
  marking: string,
  name: string,
  right: string,
  entries: Entries,
  more: Partial<Declaration> = {},
): Declaration => ({
  marking,
  name,
  api: `/basics/${marking}`,
  right: { see: '', add: right, edit: right },
  title: 'name',
  tree: true,
  shared: true,
  refers: { pid: marking },
  derived: { can_delete: ({ btn }) => Number(btn.is_del) },
  seeds: branches(entries),
  ...more,
  further: [
    input('name', '名称'),
    radio('status', '状态', ['禁用', '启用']),
    number('wight', '排序'),
    remark(),
    ...(more.further ?? []),
  ],
  beforeSave(entry, call, before) {
    if (!String(entry.name ?? '').trim()) refuse('请输入名称')
    more.beforeSave?.(entry, call, before)
  },
  // Ignore the company and the kind that callers send: companies share the entries, and few dictionaries have kinds.
  filters: { firm_id: () => true, kind: () => true, ...more.filters },
})

const isList = (entries: Entries): entries is readonly (string | Data)[] => Array.isArray(entries)
const branches = (entries: Entries): Data[] =>
  isList(entries)
    ? entries.map(entry => ({
        status: 1,
        wight: 0,
        ...(typeof entry === 'string' ? { name: entry } : entry),
      }))
    : Object.entries(entries).map(([name, below]) => ({
        name,
        status: 1,
        wight: 0,
        children: branches(below),
      }))
