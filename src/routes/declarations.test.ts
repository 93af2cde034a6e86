import { expect, test } from 'vitest'
import type { Declared, RecordFamily } from '@/records/defineRecord'
import type { AnyRecord, Rows } from '@/records/family'
import { recordTypePages } from '@/records/recordTypePages'
import { nameKey } from '@/records/texts'
import { pageTable } from '@/utils/pageTable'
import { startTrial } from '../../server/trial'

/* One look at everything that is declared: its pages have routes, and its cards show what the server sends. */

const trial = await startTrial()
const admin = await trial.as('admin')

const files = import.meta.glob<Record<string, Declared>>('./*/pages/**/*.ts', { eager: true })
const declared = Object.entries(files).flatMap(([file, exported]) =>
  Object.entries(exported)
    .filter(([, entry]) => typeof entry?.page === 'function')
    .map(([name, entry]) => ({ folder: file.slice(2, -3), name, entry })),
)
const families = declared.flatMap(({ folder, entry }) =>
  'family' in entry ? { folder, ...(entry as RecordFamily).family } : [],
)

/** The usual names are offered by every type; not each of them has a route. */
const usual = /\/(index|form|look)$/

test('pages with a name of their own are pages of the app', () => {
  const routes = declared.flatMap(({ folder, entry }) =>
    entry.names.map(page =>
      page.endsWith('detail') ? `subPages/pages/detail/${page}` : `${folder}/${page}`,
    ),
  )
  expect(routes.filter(route => !(route in pageTable) && !usual.test(route))).toEqual([])
})

test('every declaration has a page of the app', () => {
  const isReached = ({ folder, entry }: (typeof declared)[number]) =>
    entry.names.some(page => page.endsWith('detail') || `${folder}/${page}` in pageTable)
  expect(declared.filter(entry => !isReached(entry))).toEqual([])
})

test('every type without a page of its own is declared where the table says', () => {
  const places = new Set(families.map(({ folder, marking }) => `${marking} ${folder}`))
  const missing = Object.entries(recordTypePages).flatMap(([marking, page]) =>
    'folder' in page && files[`./${page.folder}.ts`] && !places.has(`${marking} ${page.folder}`)
      ? marking
      : [],
  )
  expect(missing).toEqual([])
})

test.each(families.filter(({ card }) => card))(
  'cards of $name show what the server sends',
  async ({ api, card, computed = {}, list }) => {
    const answer = await admin(`${api}/list`, {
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
    expect(unknown).toEqual([])
  },
)
