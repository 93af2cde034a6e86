import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { readPage, recordApi } from '@/api/records'
import type { Action } from '@/records/actions'
import type { ByQuery } from '@/records/definePicker'
import type { AnyFamily, Card } from '@/records/family'
import type { AnyFields } from '@/records/fields'
import { insertedField } from '@/records/form/insertedField'
import type { AnyLines, ShownTable } from '@/records/lines'
import type { AnyRecord } from '@/records/record'
import { completeRecord } from '@/records/shown/completeRecord'
import { declaredFields, insertRows, loadFields } from '@/records/shown/pageFields'
import { nameKey } from '@/records/shown/texts'
import { numberToString } from '@/utils/text'
import { kinds } from '../../server/kinds'
import { startTrial } from '../../server/server.trial'
import { families, loadPickers } from './allDeclared.trial'

/*
 * The compiler can't check a declaration against real records. These tests can: they find fields that no record has,
 * and codes that are compared as texts although they are numbers, or the other way round.
 */

const trial = await startTrial()
const { token } = await trial.as('admin')
const reach = globalThis.fetch
vi.stubGlobal('fetch', (url: string, { signal: _, ...options }: RequestInit) =>
  reach(trial.url + new URL(url).pathname, { ...options, headers: { Token: token } }),
)
setActivePinia(createPinia())

/** The records that a part of a declaration reads, and the names of further fields that it may use. */
interface Source {
  records: readonly AnyRecord[]
  known?: readonly string[]
  /** What to call the records in messages. Default: "the records". */
  holder?: string
}
type Read = (record: AnyRecord, page?: AnyRecord) => unknown

function outcome(read: Read, record: AnyRecord) {
  try {
    return JSON.stringify(read(record, record))
  } catch {
    return undefined
  }
}
/** How many different results a function has for a code that is written as a number or as a text. */
const outcomes = (read: Read, record: AnyRecord, name: string, write: typeof Number | typeof String) =>
  new Set([-1, 0, 1, 2, 3, 4, 99].map(code => outcome(read, { ...record, [name]: write(code) }))).size

/** Finds fields that don't exist or are read as the wrong type. Texts in a declaration are names of fields. */
function findMistakes(part: unknown, source: Source, place = ''): string[] {
  const { records, known = [], holder = 'the records' } = source
  const has = (name: string) =>
    !records.length || known.includes(name) || records.some(record => name in record || nameKey(record, name))
  if (typeof part === 'string') return has(part) ? [] : [`${place}: ${holder} lack ${part}`]
  if (typeof part !== 'function')
    return Object.entries(part ?? {}).flatMap(([name, inner]) =>
      findMistakes(inner, source, Array.isArray(part) ? place : `${place} ${name}`.trim()),
    )

  const read = part as Read
  return records.flatMap(record => {
    const names = new Set<string>()
    const get = (all: AnyRecord, name: string) => names.add(name) && all[name]
    outcome(read, new Proxy(record, { get }))
    names.delete('toJSON')
    return [...names].flatMap(name => {
      if (!has(name)) return `${place}: ${holder} lack ${name}`
      const [right, wrong] = typeof record[name] === 'number' ? [Number, String] : [String, Number]
      const isMisread =
        /^-?\d\d?$/.test(record[name]) &&
        outcomes(read, record, name, right) === 1 &&
        outcomes(read, record, name, wrong) > 1
      return isMisread ? `${place}: ${name} arrives as a ${right.name}, but is read as a ${wrong.name}` : []
    })
  })
}

const ofCard = ({ title, tags, rows, badge }: Card<AnyRecord> = { rows: [] }) => ({
  title,
  tags,
  rows,
  badge: badge && 'field' in badge ? badge.field : badge,
})
const ofActions = (actions: readonly Action<AnyRecord>[] = []) =>
  Object.fromEntries(actions.map(({ text, when, ...more }) => [text, [when, 'query' in more && more.query]]))

/** The records of a type, as the list and the detail pages get them. */
async function readRecords(family: AnyFamily) {
  const { list, look } = recordApi<AnyRecord>(family.api, family.calls)
  const all = { page: 1, page_size: 50, ...(!family.list?.flat && { search_field: {} }) }
  const { list: listed } = await list(all).catch(() => ({ list: [] }))
  const looked = listed.slice(0, 5).map(({ id }) => look(id).then(record => [record]))
  const looks = (await Promise.allSettled(looked)).flatMap(look =>
    look.status === 'fulfilled' ? look.value : [],
  )
  return [listed, looks].map(records => records.map(record => completeRecord(family, record))) as [
    AnyRecord[],
    AnyRecord[],
  ]
}

/** Fields that some forms only have on other servers. */
const optional = ['property', 'joint_unit']

test.each(families)('$name in $folder reads only existing fields', async (family: AnyFamily) => {
  const { marking, card, computed, rules, list = {}, form = {}, detail = {} } = family
  const fields: AnyFields = family.fields ?? {}
  const kind = kinds.get(marking ?? '')
  const known = [
    ...['id', 'btn', 'version', ...(kind?.accepts ?? [])],
    ...Object.keys({ ...kind?.derived, ...kind?.blank }),
  ]
  const [rows, looks] = await readRecords(family)
  const ofList = { card: ofCard(card), opens: list.opens, actions: ofActions(list.actions) }
  const ofPage = {
    computed,
    fields: Object.entries(fields).map(([name, { shows, color } = {}]) => ({ [name]: { shows, color } })),
    inserts: detail.inserts ?? form.inserts,
    detail: {
      amounts: detail.amounts,
      blocks: detail.blocks,
      edits: detail.edits,
      buttons: ofActions(detail.buttons),
    },
  }
  const mistakes = [
    ...findMistakes(ofList, { records: rows, known }),
    ...findMistakes(ofPage, { records: looks, known }),
  ]

  const lines = (form.lines ?? {}) as Readonly<Record<string, AnyLines>>
  for (const [name, table] of Object.entries<object | false | undefined>({ ...lines, ...detail.tables })) {
    const { columns, popup, opens }: Partial<ShownTable<AnyRecord>> = { ...table }
    const entered = Object.keys({ ...lines[name]?.editor?.fields, ...lines[name]?.computed })
    const held = { records: looks.flatMap(record => record[name]), known: entered, holder: 'the lines' }
    mistakes.push(...findMistakes({ [name]: [columns, popup, opens] }, held))
  }

  if (card || family.form) {
    const settings = await loadFields(marking, form.fields)
    insertRows(settings, form.inserts, (title, text) => insertedField(title, text, {}, fields))
    const totals = Object.values(lines).flatMap(({ totals }) => Object.keys(totals ?? {}))
    const names = [
      ...[...settings.map(({ name }) => name), ...totals, ...optional],
      ...Object.keys({ ...lines, ...form.computed }),
    ]
    const held = (looks.length ? looks : [{}]).map(record =>
      Object.fromEntries(names.map(name => [name, numberToString(record[name] ?? '')])),
    )
    const declared = declaredFields(typeof form.fields === 'object' ? form.fields : {}, fields)
    const ofForm = {
      rules: [rules, Object.keys(Object.assign({}, ...held.map(values => rules?.(values))))],
      form: { title: form.title, mistake: form.mistake },
      fields: settings.map(({ name }) => {
        const { from, query, max, clears, needs, fills } = declared[name] ?? {}
        const filled = typeof fills === 'object' && Object.keys(fills)
        return {
          [name]: {
            from: typeof from === 'function' && from,
            query,
            max,
            clears,
            needs: Object.keys(needs ?? {}),
            fills: filled,
          },
        }
      }),
    }
    const shown = settings.flatMap(({ name }) => looks.flatMap(record => nameKey(record, name) ?? []))
    mistakes.push(
      ...findMistakes(ofForm, { records: held, holder: 'the fields of the form' }),
      ...findMistakes({ computed: form.computed }, { records: held, known: shown }),
    )
  }
  expect([...new Set(mistakes)]).toEqual([])
})

/** A query with a value for every name. */
const given: Readonly<Record<string, string>> = new Proxy({}, { get: () => '1' })
const byQuery = <T>(value: ByQuery<T>) =>
  typeof value === 'function' ? (value as (query: typeof given) => T)(given) : value

test.each(await loadPickers())('the picker $route reads only existing fields', async picker => {
  const { url, card, computed = {}, flat, body } = picker
  const all = { page: 1, page_size: 50, ...(!flat && { search_field: {} }), ...body }
  const { list } = await readPage<AnyRecord>(byQuery(url), all).catch(() => ({ list: [] }))
  const records = list.map(record => completeRecord({ computed }, record))
  expect(findMistakes({ computed, card: ofCard(byQuery(card)) }, { records, known: ['id'] })).toEqual([])
})
