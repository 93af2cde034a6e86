import { isDeepStrictEqual } from 'node:util'
import { afterEach, expect, test, vi } from 'vitest'
import type { FormFieldSetting } from '@/forms/types'
import { routeOf } from '@/records/defineRecord'
import type { AnyFamily } from '@/records/family'
import type { AnyFields, AnyOwnField, AnyOwnFields } from '@/records/fields'
import type { AnyLines } from '@/records/lines'
import type { AnyRecord } from '@/records/record'
import { listKey } from '@/records/shown/files'
import { declaredFields, loadFields, ownFields } from '@/records/shown/pageFields'
import { isEmpty } from '@/records/shown/texts'
import { meaningOf } from '@/utils/meanings'
import { pageTable } from '@/utils/pageTable'
import { startTrial } from '../../server/server.trial'
import { families } from './allDeclared.trial'
import { openRoute } from './openRoute.trial'

/*
 * Other clients of a company store values that no form of this app could have made. When the user changes one field,
 * all others have to be sent back unchanged, in the record and in its lines, even if they were stored while the user
 * was typing. Every form is tested with such a record. Faults name the page and the field.
 */

/** The messages shown to the user. */
const told = vi.hoisted((): string[] => [])
vi.mock('@/platform/messages', () => {
  const tell = async (text: string) => Boolean(told.push(text))
  return { toast: tell, notice: tell, confirm: tell, showLoading: () => () => {}, takeBack() {} }
})
// Disable the validation, and keep the form open after a save.
vi.mock('@/forms/pipeline', async original => ({
  ...(await original<object>()),
  buildRequiredRules: () => ({}),
}))
vi.mock('@/forms/saving', async original => ({
  ...(await original<object>()),
  useClosing: () => async () => {},
}))

/** Unusual stored values, by the kind of the field. Some also depend on its position. */
type Odd = Readonly<Record<string, (value: unknown, field: Partial<AnyOwnField>, place: number) => unknown>>
const lines: Odd[string] = (_, { maxlength = 0 }) => `第一行\n第二行${'。'.repeat(maxlength)}`
const texts: Odd = {
  input: lines,
  textarea: lines,
  fcEditor: () => '<table><tbody><tr><td>一</td></tr></tbody></table><p>二</p>',
  CustomFileUpload: () => '901,902',
}
const files = [901, 902].map(id => ({ id, filename: `Screenshot_20260101_123456_com.tencent.mm_${id}.jpg` }))
/** A code that isn't among the options. */
const gone: Odd[string] = value => (typeof value === 'number' ? 77 : '77')
const isGone = (value: unknown) => ['77', '2009'].includes(String(value))
const choices: Odd = {
  radio: gone,
  select: gone,
  elTreeSelect: gone,
  dateYear: () => '2009',
  checkbox: value => `${value},77`,
}
const numbers: Odd = { inputNumber: (_value, _field, place) => (place % 2 ? '-12.50' : '12.345') }
const tooMuch: Odd = { inputNumber: (value, { max }) => (max ? '98765432.10' : value) }
const code: Odd[string] = (_value, _field, place) => [0, '0', null, 12][place % 4]
const bare: Odd = {
  input: code,
  inputNumber: code,
  select: code,
  userNameSelect: code,
  datePicker: () => null,
}

/** Fields that the page or the tapped button sets. A title contains the name of the user who saved the record. */
const usual = ['id', 'version', 'approve_status', 'title']
/** Other fields that may change, and why. */
const exceptions: Readonly<Record<string, readonly string[]>> = {
  // The open amount of the advance, which may have changed.
  'workFinance/pages/projectReimbursePay/form': ['money'],
}

const trial = await startTrial()
const [admin, staff] = [await trial.as('admin'), await trial.as('staff')]
const reach = globalThis.fetch
/** Caches the answers: nothing changes on the server during the test. */
const answers = new Map<string, Promise<string>>()
function ask(path: string, body?: unknown, { token } = admin) {
  const question = [path, body, token].join()
  const headers = { Token: token, 'Content-Type': 'application/json' }
  const asked = { headers, ...(body ? { method: 'POST', body: String(body) } : {}) }
  const answer = answers.get(question) ?? reach(trial.url + path, asked).then(found => found.text())
  answers.set(question, answer)
  return answer
}

const lookOf = ({ api, calls }: Pick<AnyFamily, 'api' | 'calls'>) => `${api}/${calls?.look ?? 'look'}`
async function readRecords(family: Pick<AnyFamily, 'api' | 'calls' | 'list' | 'form'>): Promise<AnyRecord[]> {
  const { api, calls, list, form } = family
  const body = JSON.stringify({ page: 1, page_size: 50, ...(!list?.flat && { search_field: {} }) })
  const found: AnyRecord[] = []
  for (const user of [admin, staff]) {
    // Work reports and schedules are only visible to some users.
    if (found.length) break
    // Payments of wages are listed in their request.
    const rows = form?.starts
      ? (await readRecords(form.starts)).flatMap(({ pay_item }) => pay_item)
      : JSON.parse(await ask(`${api}/${calls?.list ?? 'list'}`, body, user)).data
    const ids = (rows.list ?? rows).flatMap(({ id, is_contract, contract_id }: AnyRecord) =>
      is_contract === undefined ? id : contract_id || [],
    )
    for (const id of ids.slice(0, 5))
      found.push(JSON.parse(await ask(`${lookOf(family)}/${id}`, undefined, user)).data)
  }
  return found
}

interface Form {
  route: string
  family: AnyFamily
  fields: FormFieldSetting[]
  /** The one with the most lines. */
  record: AnyRecord
}
const tablesOf = ({ form }: AnyFamily) => Object.entries<AnyLines>({ ...(form?.lines as object) })

/** Fields that the form computes each time: its computed fields, and totals that it doesn't show. */
function workedOut({ family, fields }: Form) {
  const totals = totalsOf(family).filter(total => !fields.some(({ name }) => name === total))
  return [...totals, ...Object.keys(family.form?.computed ?? {})]
}
const totalsOf = (family: AnyFamily) =>
  tablesOf(family).flatMap(([, { totals }]) => Object.keys(totals ?? {}))
/** Fields that may change with a line: totals, and amounts that are limited by them. */
function followLines(family: AnyFamily) {
  const limited = Object.entries<AnyFields[string]>({ ...family.fields }).filter(([, field]) => field?.max)
  return [...totalsOf(family), ...limited.map(([name]) => name)]
}

async function readForms() {
  vi.stubGlobal('fetch', async (url: string, { body }: RequestInit) => ({
    text: () => ask(new URL(url).pathname, body),
  }))
  const forms: Form[] = []
  for (const { folder, ...family } of families) {
    const { marking, form, list, detail } = family as AnyFamily
    const route = routeOf(family, folder, 'form')
    if (!pageTable.includes(route) || detail?.edits === false || (list?.readOnly && !form)) continue
    const countLines = (record: AnyRecord) => tablesOf(family).flatMap(([name]) => record[name]).length
    const [record] = (await readRecords(family)).sort((a, b) => countLines(b) - countLines(a))
    if (!record) throw new Error(`The server has no record for ${route}`)
    forms.push({ route, family, record, fields: await loadFields(marking, form?.fields as never) })
  }
  vi.unstubAllGlobals()
  return forms
}
const forms = await readForms()

/** Replaces the values of a record or a line by unusual ones. */
function change(
  record: AnyRecord,
  fields: readonly FormFieldSetting[],
  declared: AnyFields,
  odd: Odd,
  rules?: AnyFamily['rules'],
) {
  const stored = { ...record }
  for (const [place, { name, props, _fc_drag_tag }] of fields.entries()) {
    const { from, kind = _fc_drag_tag, ...field } = declared[name] ?? {}
    if (from || !odd[kind]) continue
    const value = odd[kind](record[name], { ...props, ...field } as AnyOwnField, place)
    // Keep values that hide other fields. Absent fields stay empty.
    const ruled = rules?.({ ...stored, [name]: value })
    if (ruled?.[name] === 'absent' || !isDeepStrictEqual(ruled, rules?.({ ...stored }))) continue
    stored[name] = value
    if (kind === 'CustomFileUpload') stored[listKey(name)] = files
  }
  return stored
}
/** The amounts of a line, including those that its editor doesn't declare. */
const amountsIn = (line: AnyRecord): AnyOwnFields =>
  Object.fromEntries(
    Object.keys(line)
      .filter(name => /money|price|count/.test(meaningOf(name) ?? ''))
      .map(name => [name, { title: name, kind: 'inputNumber' }]),
  )
function changeAll({ family, fields, record }: Form, odd: Odd) {
  const declared = declaredFields(family.form?.fields, family.fields)
  const held = fields.filter(({ name }) => name in record)
  const stored = change(record, held, declared, odd, family.rules)
  for (const [name, { editor }] of tablesOf(family)) {
    stored[name] = record[name]?.map((line: AnyRecord) => {
      const own = { ...amountsIn(line), ...editor?.fields }
      return change(line, ownFields(own), own, odd)
    })
  }
  return stored
}

/** Types a letter into a text field: a single-line one if `short` and there is any, else the remark. */
function type(place: ParentNode, short = false) {
  const all = [...place.querySelectorAll<HTMLTextAreaElement>('.field textarea')]
  const isRemark = (input: Element) => /备注|说明/.test(input.closest('.field')?.textContent ?? '')
  const input = (short && all.find(input => input.matches('[rows="1"]'))) || all.find(isRemark) || all[0]
  if (!input) return
  input.focus()
  input.value += '改'
  input.dispatchEvent(new Event('input'))
  input.blur()
}
function tap(texts: RegExp) {
  dispatchEvent(new Event('pointerdown'))
  const buttons = [...document.querySelectorAll('button')]
  buttons.findLast(({ textContent }) => texts.test(textContent.trim()))?.click()
}
async function editLine() {
  const row = document.querySelector<HTMLElement>('.record-form .opens tbody tr')
  if (!row) return
  row.click()
  const sheet = await vi.waitFor(() => document.querySelector('.van-popup:has(.field)') ?? Promise.reject())
  type(sheet)
  tap(/^确认$/)
  await new Promise(done => setTimeout(done))
}

/** The fields that were sent back with another value than the stored one. */
const differences = (stored: AnyRecord, sent: AnyRecord, names: Iterable<string>): string[] =>
  [...names].flatMap(name => {
    const [was, is] = [stored[name], sent[name]]
    // Empty values may be sent as in a new form.
    const isSame = isEmpty(was) ? isEmpty(is) || Number(is) === 0 : isDeepStrictEqual(was, is)
    if (!(name in stored) || isSame || is === `${was ?? ''}改`) return []
    if (Array.isArray(was) && was.length === is?.length)
      return was.flatMap((line, place) =>
        differences(line, is[place], Object.keys(line)).map(fault => `${name} ${place + 1} ${fault}`),
      )
    return `${name}: ${JSON.stringify(was)} → ${JSON.stringify(is)}`.replace(
      /。+/g,
      ({ length }) => `(${length} more)`,
    )
  })

const fieldsOnPage = () => [...document.querySelectorAll('.field')]
function isUnchosen(title: string) {
  const field = fieldsOnPage().find(field => field.querySelector('label')?.textContent === title)
  if (field?.querySelector('[role=radio]')) return !field.querySelector('[aria-checked=true]')
  return /请选择|-$/.test(field?.textContent ?? '')
}
const mistakes = () =>
  [...document.querySelectorAll('.field:has(.van-field__error-message), .mistake')].map(
    ({ textContent }) => textContent,
  )

interface Flow {
  odd: Odd
  /** See `type`. */
  short?: boolean
  /** Another client changes the record while the user types. The server refuses the old version, or has no versions. */
  meanwhile?: 'refused' | 'uncounted'
  /** Edit a line instead of the record. */
  inLine?: boolean
}
async function findFaults(page: Form, { odd, short, meanwhile, inLine }: Flow) {
  const { route, family, fields, record } = page
  const { api, calls, detail } = family
  const tables = tablesOf(family)
  const stored = changeAll(page, odd)
  const version = (count: number) => ({ version: meanwhile === 'uncounted' ? undefined : count })
  const seen = [{ ...(meanwhile ? record : stored), ...version(1) }]
  let sent: AnyRecord | undefined
  told.length = 0
  const query = { ...Object((detail?.edits || undefined)?.(record)), id: String(record.id) }
  close = await openRoute(route, query, admin.id, async (path, { body }) => {
    const answer = (data?: object, code = 200) => JSON.stringify({ code, msg: '', data })
    if (path === `${lookOf(family)}/${record.id}`) return answer(seen.pop() ?? { ...stored, ...version(2) })
    if (path !== `${api}/${calls?.edit ?? 'edit'}`) return ask(path, body)
    const saved = JSON.parse(String(body))
    if (meanwhile === 'refused' && saved.version === 1) return answer(undefined, 409)
    sent = saved
    return answer()
  })
  if (inLine) await editLine()
  else type(document, short)
  // The first tap may only show what has changed.
  for (let taps = 0; taps < 2 && !sent; taps++) {
    tap(/^(提交|保存|保存草稿|发布)$/)
    await vi.waitFor(() => expect(document.body.inert).not.toBe(true), { interval: 1 })
  }
  if (!sent) return [`isn't saved: ${[...mistakes(), told.at(-1)].join(' ')}`]

  const names = new Set([
    ...fields.map(({ name }) => name),
    ...tables.map(([name]) => name),
    ...Object.keys(sent),
  ])
  const others = [...usual, ...(exceptions[route] ?? []), ...workedOut(page)]
  for (const name of [...others, ...(inLine ? followLines(family) : [])]) names.delete(name)
  // Ignore the fields that the user has typed into.
  if (meanwhile) for (const name of names) if (/改$/.test(sent[name])) names.delete(name)
  // Some lines are only sent in part. Compare that part, without the amounts that the form computes.
  const expected = { ...stored }
  for (const [name, { sends, computed }] of tables)
    if (sends)
      expected[name] = stored[name].map((line: AnyRecord) => {
        const kept = Object.keys(sends(line)).filter(name => !(name in (computed ?? {})))
        return Object.fromEntries(Object.entries(line).filter(([name]) => kept.includes(name)))
      })
  const unchosen = fields.filter(
    ({ name, title }) => !others.includes(name) && isGone(stored[name]) && isUnchosen(title),
  )
  return [
    ...differences(expected, sent, names),
    ...unchosen.map(({ name }) => `${name} looks as if nothing had been chosen`),
  ]
}

let close: (() => void) | undefined
afterEach(() => close?.())

test.each<[string, Flow]>([
  ['texts, choices and too large amounts', { odd: { ...texts, ...choices, ...tooMuch }, short: true }],
  ['amounts below 0 and with three decimals', { odd: numbers }],
  ['all of these, stored meanwhile', { odd: { ...texts, ...choices, ...numbers }, meanwhile: 'refused' }],
  ['codes and empty values, stored meanwhile', { odd: bare, meanwhile: 'uncounted' }],
  ['texts and choices next to an edited line', { odd: { ...texts, ...choices }, inLine: true }],
  ['amounts next to an edited line', { odd: numbers, inLine: true }],
])(
  'values stored by other clients are sent back unchanged: %s',
  async (_, flow) => {
    const faults: string[] = []
    for (const form of forms) {
      const { closes, lines } = form.family.form ?? {}
      // Forms about another record close when that has changed.
      if ((closes && flow.meanwhile === 'refused') || (flow.inLine && !lines)) continue
      for (const fault of await findFaults(form, flow)) faults.push(`${form.route} ${fault}`)
      close?.()
    }
    expect(faults).toEqual([])
  },
  300_000,
)
