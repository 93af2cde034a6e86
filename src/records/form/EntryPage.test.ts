import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { toast } from '@/platform/messages'
import { useUserStore } from '@/store/user'
import { defineEntries } from '../defineEntries'
import { openTrial } from '../page.trial'
import type { AnyRecord, Filed } from '../record'

vi.mock('@/platform/messages', async original => ({ ...(await original<object>()), toast: vi.fn() }))

interface Receivable extends Filed {
  receipt_time: string
  receipt_type: number
  receipt_man: number
}
const receipts = defineEntries<Receivable>({
  receive: {
    title: '确认到账',
    url: '/receivable/receive',
    starts: { api: '/receivable' },
    fields: {
      receipt_time: { title: '到账日期' },
      receipt_type: { title: '转为', value: receivable => receivable.receipt_type || 1 },
      receipt_man: { title: '经办人', kind: 'userNameSelect', self: true },
    },
    back: 2,
  },
})

let page: ReturnType<typeof openTrial>
beforeEach(() => {
  vi.mocked(toast).mockClear()
  setActivePinia(createPinia())
  useUserStore().userInfo = { id: 3, username: '李晓峰' } as never
})
afterEach(() => page.close())

it('asks about the record of its query, sends the answers, and leaves with the page of the record', async () => {
  const sent: AnyRecord[] = []
  const serve = (path: string, body: AnyRecord) => {
    if (path === '/receivable/look/7') return { id: 7, receipt_time: '2024-03-01', receipt_type: 0 }
    sent.push({ path, ...body })
  }
  const view = await receipts.page('receive', 'workFinance/pages/receivableReceipt/components')
  if (view) page = openTrial(view, {}, serve, { id: '7' })
  await page.tap('提交')
  await vi.waitFor(() => expect(page.context.close).toHaveBeenCalledExactlyOnceWith(2))
  expect(sent).toEqual([
    {
      path: '/receivable/receive',
      id: 7,
      receipt_time: '2024-03-01',
      receipt_type: '1',
      receipt_man: 3,
    },
  ])
})

it.each([
  ['was led back to a record that has changed', 409, 1],
  ['had left before he was refused', 400, 0],
])('has what was entered when the same user returns who %s', async (_, code, closes) => {
  let isRefused = true
  const sent: AnyRecord[] = []
  const serve = (path: string, body: AnyRecord) => {
    if (path === '/receivable/look/7') return { id: 7, receipt_type: 0 }
    if (isRefused && !closes) page.close()
    if (isRefused) throw { code, msg: '请查看最新金额' }
    sent.push(body)
  }
  const view = await receipts.page('receive', 'workFinance/pages/receivableReceipt/components')
  const open = async (user: number) => {
    useUserStore().userInfo = { id: user } as never
    if (view) page = openTrial(view, {}, serve, { id: '7' })
    return await vi.waitFor(() => document.querySelector('textarea') ?? Promise.reject(new Error('No field')))
  }
  const input = await open(3)
  input.value = '2024-03-05'
  input.dispatchEvent(new Event('input'))
  await page.tap('提交')
  await vi.waitFor(() => expect(toast).toHaveBeenCalledWith('请查看最新金额'))
  await vi.waitFor(() => expect(page.context.close).toHaveBeenCalledTimes(closes))
  page.close()
  isRefused = false
  expect((await open(4)).value).toBe('')
  page.close()
  expect((await open(3)).value).toBe('2024-03-05')
  await page.tap('提交')
  await vi.waitFor(() => expect(page.context.close).toHaveBeenCalledOnce())
  expect(sent).toMatchObject([{ id: 7, receipt_time: '2024-03-05' }])
})

it('offers nothing again that a call without an answer has done', async () => {
  let version = 1
  const serve = (path: string) => {
    if (path === '/receivable/look/7') return { id: 7, receipt_type: 0, version }
    throw { code: undefined }
  }
  const view = await receipts.page('receive', 'workFinance/pages/receivableReceipt/components')
  const open = async () => {
    if (view) page = openTrial(view, {}, serve, { id: '7' })
    return await vi.waitFor(() => document.querySelector('textarea') ?? Promise.reject(new Error('No field')))
  }
  const input = await open()
  input.value = '2024-03-05'
  input.dispatchEvent(new Event('input'))
  await page.tap('提交')
  await vi.waitFor(() => expect(document.body.textContent).toContain('没有收到服务器的答复'))
  page.close()
  version = 2
  expect((await open()).value).toBe('')
})

interface Import extends Filed {
  goods: { name: string; count: number }[]
}
it('sends the lines alone where the call takes a bare list, and offers none again that may be there', async () => {
  const imports = defineEntries<Import>({
    add: {
      title: '批量导入',
      url: '/goods/add',
      lines: {
        goods: {
          title: '物品清单',
          columns: { 物品名称: 'name' },
          add: [{ text: '新增', row: () => ({ name: '笔', count: 2 }) }],
        },
      },
      sends: (_, { goods }) => goods,
    },
  })
  const goods = [{ name: '笔', count: 2 }]
  const view = await imports.page('add', 'workBenchOawork/pages/officeGoodsList/components')
  for (const isLost of [true, false]) {
    const serve = vi.fn(() => {
      if (isLost) throw { code: undefined }
    })
    if (view) page = openTrial(view, {}, serve)
    await page.tap('新增')
    await page.tap('提交')
    await vi.waitFor(() => expect(serve).toHaveBeenCalledExactlyOnceWith('/goods/add', goods))
    await new Promise(done => setTimeout(done))
    if (isLost) page.close()
  }
})
