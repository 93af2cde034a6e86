import { isDeepStrictEqual } from 'node:util'
import { expect, test } from 'vitest'
import type { AnyPicker } from '@/records/definePicker'
import { routeOf } from '@/records/defineRecord'
import type { AnyFamily } from '@/records/family'
import type { AnyField } from '@/records/fields'
import type { AnyRecord, Rows } from '@/records/record'
import { type RecordTypePage, recordTypePages } from '@/records/recordTypePages'
import { readColumns } from '@/records/shown/columns'
import { nameKey } from '@/records/shown/texts'
import { pageTable } from '@/utils/pageTable'
import { kinds } from '../../server/kinds'
import { startTrial } from '../../server/server.trial'
import { declared, families, reports } from './allDeclared.trial'

/* Checks all declarations: every page that they link to exists, and the server sends every field of their cards. */

const trial = await startTrial()
const admin = await trial.as('admin')

const written = Object.keys(import.meta.glob('./**/[a-z]*.vue')).map(file => file.slice(2, -4))
const offered = declared.flatMap(({ folder, entry }) => entry.names.map(name => `${folder}/${name}`))
const routes = new Set<string>(pageTable)
const pages = new Set([...written, ...offered].filter(route => routes.has(route)))
const types: [string, RecordTypePage][] = Object.entries(recordTypePages)

/** The pages in subPages/pages/detail show records of many types, using the declaration of each type. */
const isMissing = (route: string) => !pages.has(route) && !route.startsWith('subPages/pages/detail/')

test('every route opens a page', () => {
  expect(pageTable.filter(isMissing), 'These routes have neither a declaration nor a .vue file').toEqual([])
})

test('pages with a special name have a route', () => {
  // Every type offers the usual names, but not all of them have a route.
  const usual = /\/(index|form|look)$/
  const unlisted = offered.filter(route => !routes.has(route) && !usual.test(route))
  expect(unlisted, 'src/utils/pageTable.ts lacks these').toEqual([])
})

test('no page is declared twice', () => {
  const twice = offered.filter((route, place) => offered.indexOf(route) !== place)
  expect(twice.filter(route => pages.has(route) && !written.includes(route))).toEqual([])
})

test('recordTypePages leads only to existing pages and declarations', () => {
  const lost = types.filter(([marking, { path, folder }]) =>
    folder
      ? !families.some(family => family.marking === marking && family.folder === folder)
      : path && isMissing(path),
  )
  expect(lost, 'These entries of src/records/recordTypePages.ts lead nowhere').toEqual([])
})

test('pickers of declared types use pickerOf', () => {
  const lists = families.flatMap(({ api, card }) => (card ? `${api}/list` : []))
  const repeating = declared.flatMap(({ folder, entry }) =>
    'pickers' in entry
      ? Object.entries(entry.pickers as Record<string, AnyPicker>).flatMap(([name, { url }]) =>
          lists.includes(String(url)) ? `${folder}/${name}: use pickerOf()` : [],
        )
      : [],
  )
  expect(repeating).toEqual([])
})

test.each(families)('$name links only to existing pages', family => {
  const { folder, card, list = {}, detail = {}, pages: names = {} } = family
  const isListed = card && pages.has(`${folder}/${names.list ?? 'index'}`)
  const actions = [...(list.actions ?? []), ...(detail.buttons ?? [])]
  const isShown = pages.has(`${folder}/${names.detail ?? 'look'}`)
  const routes = [
    ...(isShown && (detail.edits ?? family.marking) ? [routeOf(family, folder, 'form')] : []),
    ...(isListed && !list.opens ? [routeOf(family, folder, 'detail')] : []),
    ...(isListed && !list.readOnly ? [routeOf(family, folder, 'form')] : []),
    ...actions.flatMap(action => ('opens' in action ? action.opens : [])),
  ]
  expect(routes.filter(isMissing), 'These have no page: see `pages` in src/records/family.ts').toEqual([])
})

test.each(families.filter(({ card }) => card))(
  'cards of $name show what the server sends',
  async ({ marking, api, calls, card, fields: known = {}, computed = {}, list }: AnyFamily) => {
    const answer = await admin(`${api}/${calls?.list ?? 'list'}`, {
      page: 1,
      page_size: 10,
      ...(!list?.flat && { search_field: {} }),
    })
    expect(answer).toMatchObject({ code: 200 })
    const record: AnyRecord = answer.data.list[0]
    if (!record) return
    const fields = [
      card?.title,
      ...(card?.tags ?? []),
      ...(card?.rows ?? []).flatMap((row: Rows<AnyRecord>) => Object.values(row)),
    ]
    const unknown = fields.filter(
      field => typeof field === 'string' && !(field in record || field in computed || nameKey(record, field)),
    )
    expect(unknown, 'The server’s list doesn’t send these').toEqual([])
    const isCode = (field: string) =>
      kinds.get(String(marking))?.fields.get(field)?.options && !known[field]?.options
    const codes = fields.filter(field => typeof field === 'string' && isCode(field))
    expect(codes, 'These are codes: `fields` has to give their `options`').toEqual([])
  },
)

test.each(reports)(
  'the server sends all columns of the report $url, and supports its search and its links',
  async report => {
    const ask = (search?: object) => admin(report.url, { page: 1, page_size: 10, ...report.body, ...search })
    const { code, data } = await ask()
    expect(code).toBe(200)
    const [row] = data.list ?? data
    if (!row) return

    const ignored: string[] = []
    for (const [field, { kind, range } = {}] of Object.entries<AnyField | undefined>(report.search ?? {})) {
      const [from = 'start_time', to = 'end_time'] = range ?? []
      const nothing =
        kind === 'dateRange' ? { [from]: '1900-01-01', [to]: '1900-01-01' } : { [field]: '987654' }
      if (isDeepStrictEqual((await ask(nothing)).data, data)) ignored.push(field)
    }
    expect(ignored, 'The server ignores these search fields: answer with `call.page(rows)`').toEqual([])

    const columns = readColumns(report.columns)
    const unknown = columns.filter(
      ({ text }) => typeof text === 'string' && !(text in row || nameKey(row, text)),
    )
    expect(unknown, 'The server’s report doesn’t send these').toEqual([])

    const unheard = columns.flatMap(({ opens }) => {
      const [route, query] = opens?.(row) ?? []
      const list = families.find(({ folder, pages }) => route === `${folder}/${pages?.list ?? 'index'}`)
      const { preset, filter, body } = list?.given?.(query as Record<string, string>) ?? {}
      const heard = { ...preset, ...filter, ...body }
      return list ? Object.keys(Object(query)).filter(key => !(key in heard)) : []
    })
    expect(unheard, 'The opened list ignores these: its `given` has to return them as `preset`').toEqual([])
  },
)
