import { afterEach, expect, test, vi } from 'vitest'
import type { Query } from '@/platform/pages'
import { pageTable } from '@/utils/pageTable'
import { startTrial } from '../../server/server.trial'
import { openRoute } from './openRoute.trial'

/*
 * Whatever the server answers, no page loads forever or fails silently, and no form sends twice or loses what was
 * typed. New pages are included automatically.
 */

/** The messages shown to the user, and the open overlays that block the page. */
const told = vi.hoisted((): string[] => [])
const covers = vi.hoisted(() => new Set<symbol>())
vi.mock('@/platform/messages', () => {
  const tell = (text = '') => void (text && told.push(text))
  return {
    toast: tell,
    takeBack() {},
    notice: async (text: string) => tell(text),
    async confirm(text: string, _: string, other?: string) {
      tell(text)
      return !other
    },
    previewImages() {},
    showLoading() {
      const cover = Symbol()
      covers.add(cover)
      return () => covers.delete(cover)
    },
  }
})
// Disable the validation, so that every form can be sent.
vi.mock('@/forms/pipeline', async original => ({
  ...(await original<object>()),
  buildRequiredRules: () => ({}),
}))
vi.mock('@/records/form/formLines', async original => ({
  ...(await original<object>()),
  findMistake: () => undefined,
}))

type Answer = () => unknown
const silence: Answer = () => Promise.reject(new DOMException('signal timed out', 'TimeoutError'))
const refusal: Answer = () => ({ code: 400, msg: '' })
const nothing: Answer = () => ({ code: 200, msg: '', data: null })
const nonsense: Answer = () => ({ code: 200, msg: '', data: {} })

const trial = await startTrial()
const { id, token } = await trial.as('admin')
const reach = globalThis.fetch
const read = async (path: string, options: RequestInit) => {
  const headers = { Token: token, 'Content-Type': 'application/json' }
  return (await reach(trial.url + path, { ...options, headers, signal: null })).json()
}

/** All pages except those that show records of several types. */
const routes = pageTable.filter(route => !route.startsWith('subPages/pages/detail/'))

vi.spyOn(console, 'error').mockImplementation(() => {})
vi.spyOn(console, 'warn').mockImplementation(() => {})

let shut: (() => void) | undefined
afterEach(close)
function close() {
  shut?.()
  shut = undefined
  vi.useRealTimers()
}

async function open(route: string, query: Query, answer: (path: string, options: RequestInit) => unknown) {
  told.length = 0
  covers.clear()
  shut = await openRoute(route, query, id, async (...call) => JSON.stringify(await answer(...call)))
  return Boolean(shut)
}

const loads = () => Boolean(document.querySelector('.van-loading') || covers.size)
/** Pages that need no message when a list is empty. */
const complete = ['subPages/pages/project/add-data-bank', 'workBenchLicense/pages/workBench/license-index']
const isTold = () =>
  told.length ||
  /失败|请检查|暂无|不存在/.test(document.body.textContent ?? '') ||
  document.querySelector('[alt="暂无数据"]')
/** Waits for parts that load late. Each fault takes seconds, so the tests stop after ten of them. */
const soon = (isSo: () => unknown) =>
  vi
    .waitFor(() => isSo() || Promise.reject())
    .then(
      () => true,
      () => false,
    )

test.each([
  ['an error without a text', refusal],
  ['nothing', nothing],
  ['an empty record', nonsense],
])(
  'every page shows a message when the server sends %s',
  async (_, answer) => {
    const faults: string[] = []
    for (const route of routes) {
      if (faults.length > 9) break
      let asked = 0
      const reply = () => {
        asked++
        return answer()
      }
      if (!(await open(route, { id: '1', marking: 'project_list' }, reply))) continue
      if (!(await soon(() => !loads()))) faults.push(`${route} loads forever`)
      else if (told.some(text => text.startsWith('页面出错')))
        faults.push(`${route} breaks: ${vi.mocked(console.error).mock.lastCall?.join(' ')}`)
      else if (asked && !(answer !== refusal && complete.includes(route)) && !(await soon(isTold)))
        faults.push(`${route} shows no message`)
      close()
    }
    expect(faults).toEqual([])
  },
  300_000,
)

/** Requests that pages need to open go to the server. Those that change something fail. */
const isRead = (path: string, { method }: RequestInit) =>
  method === 'GET' || /\/(list|get_set|get_from_set|firm|department)$/.test(path)
const typed = () => document.querySelector<HTMLTextAreaElement>('.field textarea')
const save = () =>
  [...document.querySelectorAll('button')].find(({ textContent }) =>
    /^(提交|提交审批|发布)$/.test(textContent.trim()),
  )

/** The server's messages for wrong requests. Its log has the details. */
const mistaken = /^(地址不存在|不支持的请求方式|查询条件无效.*)$/

test('every form sends once, shows the error, and keeps what was typed', async () => {
  const faults: string[] = []
  const sending = new Set<string>()
  for (const route of routes) {
    if (faults.length > 9) break
    let sent = 0
    let fail: Answer
    const reply = async (path: string, options: RequestInit) => {
      if (isRead(path, options)) {
        const answer = await read(path, options)
        if (mistaken.test(answer.msg)) faults.push(`${route} asks ${path} ${options.body}: ${answer.msg}`)
        return answer
      }
      sent++
      return fail()
    }
    if (!(await open(route, {}, reply))) continue
    const field = typed()
    if (field && save()) {
      field.value = 'typed'
      field.dispatchEvent(new Event('input'))
      vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
      for (const answer of [silence, refusal]) {
        fail = answer
        sent = 0
        told.length = 0
        save()?.click()
        save()?.click()
        await vi.advanceTimersByTimeAsync(600)
        if (sent) sending.add(route)
        if (sent > 1) faults.push(`${route} sends twice`)
        // Some forms fetch the record again before they send it.
        const isSaid = () => told.length || document.querySelector('.van-field__error-message')
        if (!(await soon(isSaid))) faults.push(`${route} shows no message`)
        if (!(await soon(() => !document.body.inert))) faults.push(`${route} stays locked`)
        if (typed()?.value !== 'typed') faults.push(`${route} loses what was typed`)
      }
    }
    close()
  }
  expect(faults).toEqual([])
  expect(sending.size).toBeGreaterThan(50)
}, 300_000)
