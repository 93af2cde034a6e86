import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { notice } from '@/platform/messages'
import { useUserStore } from '@/store/user'
import { defineEntries } from '../defineEntries'
import { openTrial } from '../page.trial'
import type { AnyRecord, Filed } from '../record'

vi.mock('@/platform/messages', async original => ({ ...(await original<object>()), notice: vi.fn() }))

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
  vi.mocked(notice).mockReset()
  setActivePinia(createPinia())
  useUserStore().userInfo = { id: 3, username: '李晓峰' } as never
})
afterEach(() => page.close())

it('fills its fields from the record, sends them, and closes itself and the detail page below', async () => {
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
  ['the record has changed', { code: 409, msg: '请查看最新金额' }, '请查看最新金额'],
  ['no answer came', { code: undefined }, '没有收到服务器的答复'],
])('closes when %s, so that nothing is booked twice', async (_, failure, told) => {
  const serve = (path: string) => {
    if (path === '/receivable/look/7') return { id: 7, receipt_type: 0 }
    throw failure
  }
  const view = await receipts.page('receive', 'workFinance/pages/receivableReceipt/components')
  if (view) page = openTrial(view, {}, serve, { id: '7' })
  await page.tap('提交')
  await vi.waitFor(() => expect(page.context.close).toHaveBeenCalledOnce())
  expect(notice).toHaveBeenCalledExactlyOnceWith(expect.stringContaining(told))
})

interface Import extends Filed {
  goods: { name: string; count: number }[]
}
it('sends only the lines if the call takes a bare list', async () => {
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
  const serve = vi.fn()
  if (view) page = openTrial(view, {}, serve)
  await page.tap('新增')
  await page.tap('提交')
  await vi.waitFor(() => expect(serve).toHaveBeenCalledExactlyOnceWith('/goods/add', goods))
})
