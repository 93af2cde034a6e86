import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type App, createApp, ref } from 'vue'
import { goBack, openPage, type PageContext, pageKey } from '@/platform/pages'
import { picker } from './definePicker'
import PickerPage from './PickerPage.vue'

vi.mock('@/platform/pages', async original => ({
  ...(await original<object>()),
  openPage: vi.fn(),
  goBack: vi.fn(),
}))

interface Contract {
  id: number
  name: string
  project_id: number
  status: number
  signed: string
}
const contracts = Array.from({ length: 12 }, (_, index) => ({ id: 12 - index, name: `合同${12 - index}` }))

/** A server with more than one page of contracts. */
const asked: Record<string, unknown>[] = []
async function fetch(url: string, { body = '{}' }: { body?: string }) {
  const { page, page_size, search_field } = JSON.parse(body)
  const isList = url.endsWith('/contract/list')
  if (isList) asked.push(search_field)
  const list = contracts.slice((page - 1) * page_size, page * page_size)
  return { json: async () => ({ code: 200, data: isList ? { list, total: contracts.length } : [] }) }
}
/** The end of a list is always in sight, so that all of it is loaded. */
class Observer {
  constructor(private readonly tell: (entries: object[]) => void) {}
  observe() {
    this.tell([{ isIntersecting: true }])
  }
  disconnect() {}
}

let app: App
const answer = vi.fn()
beforeEach(() => {
  vi.clearAllMocks()
  asked.length = 0
  vi.stubGlobal('fetch', fetch)
  vi.stubGlobal('IntersectionObserver', Observer)
})
afterEach(() => {
  app.unmount()
  document.body.innerHTML = ''
  vi.unstubAllGlobals()
})

const declared = picker<Contract>({
  title: '合同选择',
  event: 'choose-contractCom',
  url: '/contract/list',
  shown: 'name',
  card: { rows: [] },
  search: {
    name: { title: '名称' },
    status: { title: '状态' },
    signed: { title: '日期', kind: 'dateRange' },
  },
  preset: ({ status }) => ({ status, kind: 2 }),
  filter: ({ project }) => ({ project_id: project }),
  starts: {
    marking: 'project_update',
    opens: 'workBenchProject/pages/update-project/form',
    query: ({ id }) => ({ project_id: id }),
  },
})

async function open(query: Record<string, string>) {
  const page: PageContext = { route: '', query, scroller: ref(), answer, onPullDown() {} }
  app = createApp(PickerPage, { picker: declared }).provide(pageKey, page)
  app.mount(document.body.appendChild(document.createElement('div')))
  await vi.waitFor(() => expect(document.querySelectorAll('[data-card]')).toHaveLength(12))
}
const tap = (text: string) =>
  [...document.querySelectorAll<HTMLElement>('label, button')]
    .find(element => element.ariaLabel === text || element.textContent?.trim().startsWith(text))
    ?.click()

it.each<[string, Record<string, string>, string[], number[]]>([
  ['several, with those that the opener holds', { type: 'checkbox', ids: '11,1' }, ['合同5'], [11, 5, 1]],
  ['all but one', { type: 'checkbox', ids: '11,1' }, ['合同11'], [1]],
  ['one in place of the one that the opener holds', { ids: '1' }, ['合同5', '合同7'], [7]],
  ['nothing', {}, [], []],
])('answers with %s', async (_, query, taps, chosen) => {
  await open(query)
  for (const name of taps) tap(name)
  tap('确定')
  expect(answer).toHaveBeenCalledExactlyOnceWith(
    'choose-contractCom',
    contracts.filter(({ id }) => chosen.includes(id)),
  )
  expect(goBack).toHaveBeenCalledOnce()
})

it('keeps what the opener demands when the user empties the search', async () => {
  await open({ project: '7', status: '1' })
  const demanded = { project_id: '7', kind: 2, name: '' }
  expect(asked).toEqual(Array(2).fill({ ...demanded, status: '1' }))
  tap('重置')
  await vi.waitFor(() => expect(asked.at(-1)).toEqual({ ...demanded, status: '' }))
})

it.each([
  ['project_update', [['workBenchProject/pages/update-project/form', { project_id: 5 }]]],
  ['tender_update', []],
])('starts the process %s', async (marking, opened) => {
  await open({ routetype: 'approve', marking })
  tap('确定')
  tap('合同5')
  tap('确定')
  expect(vi.mocked(openPage).mock.calls).toEqual(opened)
  expect(answer).not.toHaveBeenCalled()
})
