import { expect, test, vi } from 'vitest'
import { type RecordTypePage, recordTypePages } from '@/records/recordTypePages'
import { type Dialect, translate, understand } from '../../server/dialect.trial'
import { kinds } from '../../server/kinds'
import { startTrial } from '../../server/server.trial'
import { openRoute } from './openRoute.trial'

/* Business servers differ in how they write the same data. The pages have to look the same with each of them. */

const trial = await startTrial()
const admin = await trial.as('admin')
const reach = globalThis.fetch

vi.spyOn(console, 'error').mockImplementation(() => {})
vi.spyOn(console, 'warn').mockImplementation(() => {})
window.requestIdleCallback = callback => Number(setTimeout(callback))

const types = Object.entries<RecordTypePage>(recordTypePages).flatMap(([marking, { path, folder }]) => {
  const { api: [api] = [], calls, route = '' } = kinds.get(marking) ?? {}
  const list = calls?.list ?? 'list'
  if (!api || !list) return []
  const form = `${folder ?? path.replace(/\/[^/]*$/, '')}/form`
  return { marking, list: `${api}/${list}`, routes: [route, path, form] }
})

/** The texts and the entries on a page. Decimals are normalized: 1.50 equals 1.5. */
const texts = () =>
  [...document.querySelectorAll('body *')]
    .flatMap(element => {
      if (element instanceof HTMLInputElement || element instanceof HTMLTextAreaElement)
        return `[${element.value}]`
      if (element.hasAttribute('aria-checked')) return `(${element.getAttribute('aria-checked')})`
      const own = [...element.childNodes].flatMap(node => (node instanceof Text ? node.data.trim() : []))
      return own.filter(Boolean)
    })
    .map(text => (/^-?\d+\.\d+$/.test(text) ? String(Number(text)) : text))

/** Caches the answers: nothing changes on the server during the test. */
const answers = new Map<string, Promise<string>>()
function ask(path: string, body: string | undefined) {
  const headers = { Token: admin.token, 'Content-Type': 'application/json' }
  const asked = { headers, ...(body && { method: 'POST', body }) }
  const answer = answers.get(path + body) ?? reach(trial.url + path, asked).then(answer => answer.text())
  answers.set(path + body, answer)
  return answer
}

async function look(route: string, query: { id: string; marking: string }, dialect: Dialect) {
  const close = await openRoute(route, query, admin.id, async (path, { body }) =>
    translate(await ask(understand(path), body ? understand(String(body)) : undefined), dialect),
  )
  const shown = texts()
  close?.()
  return shown
}

test('lists, detail pages and forms look the same whether the server sends numbers or texts', async () => {
  const faults: string[] = []
  for (const { marking, list, routes } of types) {
    const { data } = await admin(list, { page: 1, page_size: 1, search_field: {} })
    const id = String((data.list ?? data)[0]?.id ?? '')
    for (const route of id ? routes : []) {
      const compare = async () => {
        const one = await look(route, { id, marking }, 'texts')
        const other = await look(route, { id, marking }, 'numbers')
        const place = one.findIndex((text, place) => text !== other[place])
        const strange = one.find(text => /undefined|null|NaN|0000-00-00|失败/.test(text))
        if (place >= 0) return `${route} shows ${one[place]} and ${other[place]}`
        return strange && `${route} shows ${strange}`
      }
      // Some parts of a page load on first use: it is only a fault if a second comparison fails, too.
      const fault = (await compare()) && (await compare())
      if (fault) faults.push(fault)
    }
  }
  expect(faults).toEqual([])
}, 300_000)

test.each([
  ['project_pay', 'pay_money'],
  ['project_reimburse_pay', 'deduction_money'],
  ['labour_payment', 'lead_money'],
  ['tender_enroll', 'project_name'],
])('the form of %s draws %s even if the server sends its name instead of its kind', async (marking, name) => {
  const { list = '', routes = [] } = types.find(type => type.marking === marking) ?? {}
  const { data } = await admin(list, { page: 1, page_size: 100, search_field: {} })
  const { id } = data.list.find((record: Record<string, unknown>) => Number(record[name]) !== 0)
  async function form(kind: string) {
    const told = new RegExp(`"_fc_drag_tag":"\\w+"(?=,"title":"[^"]*","name":"${name}")`)
    const close = await openRoute(routes.at(-1) ?? '', { id, marking }, admin.id, async (path, { body }) =>
      (await ask(path, body ? String(body) : undefined)).replace(told, kind),
    )
    const shown = texts()
    close?.()
    return shown
  }
  expect(await form(`"_fc_drag_tag":"${name}"`)).toEqual(await form('$&'))
})

const person = (await admin('/licensecert/cert/list/app', { page: 1, page_size: 1, search_field: {} })).data
  .list[0]

test.each<[what: string, route: string, id: string, change: (answer: string, asked: string) => string]>([
  [
    'offers a state that only the server sets',
    'workBenchTender/pages/open_bid/form',
    '',
    answer => answer.replace('{\\"label\\":\\"未结算', '{\\"label\\":\\"结算中\\",\\"value\\":\\"2\\"},$&'),
  ],
  [
    'has a field for the time of a notice',
    'workBenchOawork/pages/inform/form',
    '',
    answer =>
      answer.replace(
        '"custom_set":[',
        '$&{"name":"notice_time","title":"通知时间","_fc_drag_tag":"dateTimePicker","props":"{}"},',
      ),
  ],
  [
    'leaves out lists that are empty',
    'workBenchLicense/pages/certificateList/folder-look',
    admin.id,
    answer => answer.replace(/,"(cert|use)_list":\[\]/g, ''),
  ],
  [
    'has switched off the type of a certificate',
    'workBenchLicense/pages/certificateList/look',
    person.cert_list[0].id,
    (answer, asked) => (asked.includes('"status":"1"') ? '{"code":200,"data":{"list":[]}}' : answer),
  ],
])('a page looks the same with a server that %s', async (_, route, id, change) => {
  async function open(change = (answer: string, _: string) => answer) {
    const close = await openRoute(route, { id: String(id) }, admin.id, async (path, { body }) =>
      change(await ask(path, body ? String(body) : undefined), String(body)),
    )
    const shown = texts()
    close?.()
    return shown
  }
  expect(await open(change)).toEqual(await open())
})
