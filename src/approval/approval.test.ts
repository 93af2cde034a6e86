import { createPinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type App, type Component, createApp, h, ref } from 'vue'
import { trialContext } from '@/platform/context.trial'
import { openPage, pageKey } from '@/platform/pages'
import { storage } from '@/platform/storage'
import ApproveChain from './ApproveChain.vue'
import DetailFooter from './DetailFooter.vue'
import ExamineOperate from './ExamineOperate.vue'
import FlowDetail from './FlowDetail.vue'
import { approvalNodes, type ProcessNode } from './flow'

vi.mock('@/platform/pages', async original => ({
  ...(await original<typeof import('@/platform/pages')>()),
  openPage: vi.fn(),
}))

let app: App
const close = vi.fn(async () => {})
let answer: (path: string) => object | Promise<object>
let calls: [path: string, body: Record<string, unknown>][]

beforeEach(() => {
  vi.useFakeTimers()
  close.mockClear()
  storage.set('userInfo', { id: 2, username: '王芳', firm_id: 7 })
  answer = () => ({ code: 200, msg: '', data: null })
  calls = []
  vi.stubGlobal('fetch', async (url: string, { body }: { body: string }) => {
    const path = new URL(url).pathname
    calls.push([path, JSON.parse(body)])
    const result = await answer(path)
    return { text: async () => JSON.stringify(result) }
  })
})
afterEach(async () => {
  await vi.runAllTimersAsync()
  app.unmount()
  vi.useRealTimers()
  document.body.innerHTML = ''
})

function mount(component: Component, props: object) {
  const root = document.body.appendChild(document.createElement('main'))
  app = createApp(() => h(component, props)).use(createPinia())
  app.provide(pageKey, trialContext({ scroller: ref(root), close }))
  app.mount(root)
}

const find = (text: string) =>
  [...document.querySelectorAll<HTMLElement>('button, [role=tab], li')].filter(
    element => element.textContent?.trim() === text,
  )
const tap = async (text: string, at = 0) => {
  const found = await vi.waitFor(() => find(text)[at] ?? Promise.reject(new Error(`no ${text}`)))
  found.click()
  await vi.advanceTimersByTimeAsync(0)
}

function openSheet() {
  const open = ref(true)
  const update = (value: boolean) => {
    open.value = value
  }
  mount(
    () =>
      h(ExamineOperate, { id: 5, marking: 'seal', modelValue: open.value, 'onUpdate:modelValue': update }),
    {},
  )
  return open
}

test.each([
  ['同意', 'approve', { approve_status: 99 }],
  ['驳回', 'approve', { approve_status: -1 }],
  ['回退', 'back_approve', { approve_key: 'start' }],
  ['转交', 'hand_over', { user_ids: '3,8' }],
  ['前加签', 'pre_sign', { user_ids: '3,8' }],
  ['后加签', 'aft_sign', { user_ids: '3,8' }],
])('%s sends only its own fields', async (tab, path, further) => {
  const nodes = [
    { approve_name: '经理审批', approve_key: 'step1' },
    { approve_name: '发起人', approve_key: 'start' },
  ]
  answer = asked => ({ code: 200, msg: '', data: asked.endsWith('may_node') ? nodes : null })
  vi.mocked(openPage).mockImplementation((_route, _query, hears) =>
    hears?.['choose-admin-user']?.([
      { id: 3, username: '李娜' },
      { id: 8, username: '赵强' },
    ]),
  )
  openSheet()

  // Entries of the other tabs are kept, but not sent.
  await tap('转交')
  await tap('请选择')
  await tap('回退')
  await tap('经理审批')
  await tap('发起人')
  if (tab !== '回退') await tap(tab)
  await tap(`确认${tab}`)

  const common = { firm_id: 7, type: 'seal', process_id: 5, remark: '', attachment_id: '', approve_sign: '' }
  expect(calls.at(-1)).toEqual([`/system/process/${path}`, { ...common, ...further }])
})

test('a record can be sent back only after the nodes have loaded', async () => {
  openSheet()
  answer = () => new Promise(() => {})
  await tap('回退')
  await tap('确认回退')
  expect(calls.map(([path]) => path)).toEqual(['/system/process/may_node'])
})

test('one action runs at a time, until it fails or the page closes', async () => {
  const open = openSheet()
  let settle = (_result: object) => {}
  answer = () =>
    new Promise(resolve => {
      settle = resolve
    })

  await tap('确认同意')
  await vi.advanceTimersByTimeAsync(2000)
  find('确认同意')[0]?.click()
  expect(calls).toHaveLength(1)

  settle({ code: 0, msg: '还没有轮到您审批' })
  await vi.advanceTimersByTimeAsync(500)
  expect(open.value).toBe(true)

  await tap('确认同意')
  expect(calls).toHaveLength(2)
  settle({ code: 200, msg: '' })
  await vi.advanceTimersByTimeAsync(990)
  expect(open.value).toBe(false)
  expect(close).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(20)
  expect(close).toHaveBeenCalledOnce()
})

test('a comment appears on its node once the server has saved it', async () => {
  const node = { type: 'seal', process_id: 5, is_over: 0, approve_status: 1, createtime: '' }
  const process_node: ProcessNode[] = [
    { ...node, process_key: 'a' },
    { ...node, process_key: 'b', approve_discuss: { total: 1, list: [{ remark: '旧', createtime: '' }] } },
  ]
  mount(FlowDetail, { flowList: approvalNodes({ firm_id: 9, process_node }) })
  const comments = () => document.querySelector('.flow-detail')?.textContent?.match(/\d条评论/g)

  await tap('评论', 1)
  const text = await vi.waitFor(
    () => document.querySelector('textarea') ?? Promise.reject(new Error('no sheet')),
  )
  text.value = '请补充发票'
  text.dispatchEvent(new Event('input'))
  answer = () => ({ code: 0, msg: '稍后再试' })
  await tap('确认')
  await vi.advanceTimersByTimeAsync(500)
  expect(comments()).toEqual(['0条评论', '1条评论'])

  answer = () => ({ code: 200, msg: '' })
  await tap('确认')
  await vi.advanceTimersByTimeAsync(500)
  expect(comments()).toEqual(['0条评论', '2条评论'])
  expect(document.querySelectorAll('.comments > li')[1]?.textContent).toMatch(/王芳.*请补充发票/s)
  expect(calls[1]).toEqual([
    '/system/process/discuss',
    {
      firm_id: 9,
      type: 'seal',
      process_id: 5,
      process_key: 'b',
      remark: '请补充发票',
      attachment_id: '',
      attachment_list: [],
    },
  ])
})

const all = { is_edit: 1, is_recall: 1, is_approve: 1 }
test.each([
  ['everything allowed', 'seal', all, true, ['编辑', '撤回', '审批']],
  ['no right to edit', 'seal', all, false, ['撤回', '审批']],
  ['nothing allowed', 'seal', {}, true, []],
  ['a record without btn', 'seal', undefined, true, ['编辑']],
  ['a record without btn and no right to edit', 'seal', undefined, false, []],
  ['a labour contract', 'admin_sign', {}, false, ['续签']],
])('the footer has the right buttons for %s (%s)', (_case, marking, btn, mayEdit, buttons) => {
  storage.set('buttonAuth', mayEdit ? [{ name: 'office/seal/edit' }] : [])
  mount(DetailFooter, { marking, btn, record: { id: 5, firm_id: 9 }, editKey: 'office/seal/edit' })
  expect([...document.querySelectorAll('button')].map(button => button.textContent?.trim())).toEqual(buttons)
})

test('the approval steps list all approvers, and no last step if nobody is notified', async () => {
  const node_list = [
    { approve_name: '部门经理', admin_info: [{ username: '王芳' }] },
    { approve_name: '', admin_info: [{ username: '李明' }] },
  ]
  answer = () => ({ code: 200, msg: '', data: { node_list, notify_info: {} } })
  mount(ApproveChain, { modelValue: true, params: 'staff_leave' })
  const steps = () => [...document.querySelectorAll('li')].map(step => step.textContent)
  await vi.waitFor(() =>
    expect(steps()).toEqual([expect.stringMatching('部门经理.*王芳'), expect.stringMatching('李明')]),
  )
})
