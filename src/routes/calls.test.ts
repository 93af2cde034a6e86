import { expect, test, vi } from 'vitest'
import { effectScope, type FunctionalComponent } from 'vue'
import { dictionaryPath } from '@/api/dictionaries'
import { isDictionary, type PickerName, pickers } from '@/forms/pickerTable'
import { entryFields } from '@/records/defineDictionary'
import type { ByQuery } from '@/records/definePicker'
import type { AnyReport } from '@/records/defineReport'
import type { AnyField, AnyFields } from '@/records/fields'
import { useSearch } from '@/records/list/useSearch'
import type { Query } from '@/records/record'
import { kinds, tiles } from '../../server/kinds'
import { startTrial } from '../../server/server.trial'
import { dictionaries, entries, families, loadPickers, reports } from './allDeclared.trial'

/* Whatever the app requests has to exist on the server. Otherwise buttons do nothing, or are never shown. */

const { paths, url: server, as } = await startTrial()
const admin = await as('admin')

const sources = Object.entries(
  import.meta.glob<string>(['/src/**/*.{ts,vue}', '!/src/**/*.{test,trial}.ts'], {
    query: '?raw',
    import: 'default',
    eager: true,
  }),
)
/** All matches of the pattern in the source code, each with its file. */
const written = (pattern: RegExp) =>
  sources.flatMap(([file, text]) => [...text.matchAll(pattern)].map(([, found = '']) => `${file}: ${found}`))

const actions = families.flatMap(({ name, list, detail }) => {
  const ofLines = Object.values(detail?.tables ?? {}).flatMap(table => (table ? (table.actions ?? []) : []))
  return [...(list?.actions ?? []), ...(detail?.buttons ?? []), ...ofLines].map(action => ({ name, action }))
})
/** The entries ("name: text") whose text isn't known. */
const unknown = (found: readonly string[], isKnown: (text: string) => boolean) =>
  found.filter(entry => !isKnown(entry.slice(entry.indexOf(': ') + 2)))

/** A query with a value for every name. Lists of a project are empty unless the project exists. */
const project = String((await admin('/project/project/list', { page_size: 1, sort: 'asc' })).data.list[0].id)
const given: Readonly<Record<string, string>> = new Proxy(
  {},
  { get: (_, name) => (String(name).startsWith('project') ? project : '1') },
)
const read = <T>(value: ByQuery<T>) =>
  typeof value === 'function' ? (value as (query: typeof given) => T)(given) : value

test('the server has every path that the app calls', () => {
  const asked = [
    ...written(/['`](\/[a-z]\w*(?:\/[\w-]+)+)(?=['`/])/g),
    ...actions.flatMap(({ name, action }) => ('asks' in action ? `${name}: ${action.asks.url}` : [])),
    ...entries.map(read).map(({ title, url }) => `${title}: ${url}`),
  ]
  expect(asked.length).toBeGreaterThan(250)
  // Some are only the beginning of a path.
  const isKnown = (address: string) => paths.some(path => `${path}/`.startsWith(`${address}/`))
  expect(unknown(asked, isKnown), 'No file in server/types/ answers these').toEqual([])
})

test('the server’s menu has every right that a button needs', () => {
  const known = new Set(['allDel', ...tiles.flatMap(({ right, buttons }) => [right, ...buttons])])
  const asked = [
    ...written(/(?:hasPermission\(|usePermission\(\[)'([^']+)'/g),
    ...actions.flatMap(({ name, action }) => (action.right ? `${name}: ${action.right}` : [])),
    ...families
      .filter(({ card, right, list }) => card && right && !list?.readOnly)
      .map(({ name, right }) => `${name}: ${right}/add`),
  ]
  expect(asked.length).toBeGreaterThan(100)
  expect(
    unknown(asked, right => known.has(right)),
    'No entry in server/menu/ has these',
  ).toEqual([])
})

const pages = await loadPickers()
/** The path of the list that a picker shows. Undefined for pickers with a hand-written page. */
function listOf(name: PickerName) {
  if (isDictionary(name)) return `${dictionaryPath(name)}/list`
  const { route, query = {} } = pickers[name]
  const { url } = pages.find(page => page.route === route) ?? {}
  return typeof url === 'function' ? url(query as typeof given) : url
}

test('every picker has an entry in pickerTable', () => {
  const known = new Set<string>(Object.values(pickers).map(({ route }) => route))
  const unlisted = pages.map(({ route }) => route).filter(route => !known.has(route))
  expect(unlisted, 'src/forms/pickerTable.ts lacks these').toEqual([])
})

/** Fields that only some lists have. */
const optional = ['duration', 'description', 'residue_buy_count', 'total_stock_count']

test('the lists of pickers have the fields that other pages read', async () => {
  const missing: string[] = []
  for (const name of Object.keys(pickers) as PickerName[]) {
    const url = listOf(name)
    const [record] = (url && (await admin(url, { page_size: 1, search_field: {} })).data?.list) || []
    const { shown, tells = [] } = pickers[name]
    for (const field of [shown, ...tells])
      if (record && !(field in record || optional.includes(field))) missing.push(`${name}: ${field}`)
  }
  expect(missing, 'The server’s list doesn’t send these fields of src/forms/pickerTable.ts').toEqual([])
})

test('fields use the picker for the type of record that the server stores', () => {
  const types = new Map(
    [...kinds.values()].flatMap(({ api, calls, marking }) =>
      api.map(base => [`${base}/${calls?.list ?? 'list'}`, marking]),
    ),
  )
  const wrong = families.flatMap(({ name, marking = '', fields = {}, form }) => {
    const own = typeof form?.fields === 'object' ? form.fields : {}
    return Object.entries<AnyField | undefined>({ ...fields, ...own }).flatMap(([field, { from } = {}]) => {
      const type = typeof from === 'string' && types.get(listOf(from) ?? '')
      const kept = kinds.get(marking)?.references.filter(reference => reference.field === field) ?? []
      return !type || !kept.length || kept.some(({ to }) => to === type)
        ? []
        : `${name}: ${field} keeps ${kept.map(({ to }) => to)}, its picker lists ${type}`
    })
  })
  expect(wrong, 'The `from` of these fields names the wrong picker').toEqual([])
})

test('fields with a slot in the server’s settings have a picker', () => {
  const empty = families.flatMap(({ name, api, marking = '', card, form, fields = {} }) => {
    const kind = kinds.get(marking)
    const drawn = (card || form) && !form?.fields && kind?.api.includes(api) ? (kind.form ?? []) : []
    const left = drawn.filter(({ to, props }) => to && props?.isSlot)
    return left.flatMap(field => ((fields as AnyFields)[field.name]?.from ? [] : `${name}: ${field.name}`))
  })
  expect(empty, 'These fields need a picker: declare its name as `from` in `fields`').toEqual([])
})

/** Fields that forms send although this server doesn't need them. */
const shown = ['username', 'margin_type', 'bid_open_time']

test('the server stores every field that forms send', () => {
  const ofDictionaries = dictionaries.flatMap(dictionary => {
    const kind = [...kinds.values()].find(({ api }) => api.includes(dictionary.api))
    return kind ? Object.keys(entryFields(dictionary)).map(name => ({ kind, name })) : []
  })
  const ofForms = families.flatMap(({ api, marking = '', form }) => {
    const kind = kinds.get(marking)
    if (!form || !kind?.api.includes(api)) return []
    const own = typeof form.fields === 'object' ? form.fields : {}
    const totals = Object.values(form.lines ?? {}).map(lines => lines?.totals)
    const names = Object.keys(Object.assign({}, own, form.computed, form.lines, ...totals))
    return names.map(name => ({ kind, name }))
  })
  const sent = [...ofForms, ...ofDictionaries]
  expect(sent.length).toBeGreaterThan(150)
  const lost = sent.filter(
    ({ kind, name }) => !(kind.accepts.has(name) || name in (kind.derived ?? {}) || shown.includes(name)),
  )
  expect(
    lost.map(({ kind, name }) => `${kind.marking}: ${name}`),
    'The server’s type has to declare these: `lines`, or `further` fields',
  ).toEqual([])
})

test('the server validates the numbers and dates that users enter', () => {
  const isChecked = ({ kind = '' }: { kind?: string | undefined }) => /^(inputNumber|date)/.test(kind)
  const unchecked = families.flatMap(({ marking = '', form }) => {
    const { checks, derived = {} } = kinds.get(marking) ?? {}
    const entered = [
      [form?.fields, checks?.record] as const,
      ...Object.entries(form?.lines ?? {}).map(
        ([name, lines]) => [lines?.editor?.fields, checks?.lines[name]] as const,
      ),
    ]
    return entered.flatMap(([fields, known]) =>
      Object.entries<AnyField | undefined>(known && typeof fields === 'object' ? fields : {})
        .filter(([name, field]) => field && isChecked(field) && !(name in derived))
        .filter(([name]) => !known?.some(field => field.name === name && isChecked(field)))
        .map(([name]) => `${marking}: ${name}`),
    )
  })
  expect(unchecked, 'The server’s type has to declare these with their kind').toEqual([])
})

/** The reports in the tabs of detail pages. */
async function loadTabs(): Promise<AnyReport[]> {
  const found = families.flatMap(({ api, detail }) =>
    Object.values(detail?.tabs ?? {}).map(async load => {
      const { default: part } = await load()
      if (typeof part !== 'function') return []
      const [record] = (await admin(`${api}/list`, { page_size: 1, sort: 'asc' })).data.list
      return (part as FunctionalComponent<{ record: object }>)({ record }, {} as never)?.props.report ?? []
    }),
  )
  return (await Promise.all(found)).flat()
}

/** Dates that some records don't have yet. */
const later = [
  '/oawork/evection/list ticket_time',
  '/tender/project/list tender_time',
  '/finance/open_invoice/list time',
]

test('the server knows every search field, and a search over all years finds every record', async () => {
  const reach = globalThis.fetch
  vi.stubGlobal('fetch', (url: string, { signal: _, ...options }: RequestInit) =>
    reach(server + new URL(url).pathname, { ...options, headers: { Token: admin.token } }),
  )
  interface Search {
    url: string
    flat?: true | undefined
    search: Parameters<typeof useSearch>[0]
    /** Sent in addition to the search. */
    more?: Query
  }
  const searches: Search[] = [
    ...families
      .filter(({ card }) => card)
      .map(({ api, calls, marking, list, fields }) => ({
        url: `${api}/${calls?.list ?? 'list'}`,
        flat: list?.flat,
        search: { marking, search: list?.search, fields },
        more: Object.assign({}, ...Object.values(list?.tabs ?? {})),
      })),
    ...pages.map(({ url, flat, search, without, fields, filter, preset, offers, body }) => ({
      url: read(url),
      flat,
      search: { ...(typeof search === 'string' ? { marking: search } : { search }), without, fields },
      more: { ...preset?.(given), ...(filter && read(filter)), ...offers, ...body },
    })),
    ...[...reports, ...(await loadTabs())].map(({ url, search = {}, body }) => ({
      url,
      flat: true as const,
      search: { search },
      more: { ...body },
    })),
  ]
  const faults: string[] = []
  for (const { url, flat, search, more } of searches) {
    const scope = effectScope()
    const { entries, values, filter } = scope.run(() => useSearch(search)) as ReturnType<typeof useSearch>
    await vi.waitFor(() => expect(entries.value.length || !search.marking).toBeTruthy(), { interval: 2 })
    const blank = Object.fromEntries(entries.value.map(({ prop }) => [prop, '']))
    const find = async (entered: object) => {
      Object.assign(values, blank, entered)
      const asked = { ...filter(), ...more }
      const { msg, data } = await admin(url, flat ? asked : { search_field: asked })
      if (msg.startsWith('查询条件无效')) faults.push(`${url} ${msg}`)
      return data?.total
    }
    const allYears = '2000-01-01,2099-12-31'
    const ranges = entries.value.flatMap(({ prop, inquireType }) => (inquireType === 'dateRange' ? prop : []))
    await find(
      Object.fromEntries(Object.keys(blank).map(prop => [prop, ranges.includes(prop) ? allYears : '1'])),
    )
    const all = ranges.length && (await find({}))
    for (const prop of ranges) {
      const found = await find({ [prop]: allYears })
      const name = `${url} ${prop}`
      if (found !== all && !later.includes(name)) faults.push(`${name}: ${found} of ${all} in all years`)
    }
    scope.stop()
  }
  expect(
    faults,
    'The server’s type has to declare these fields, or to say in its `filters` what they mean',
  ).toEqual([])
}, 300_000)
