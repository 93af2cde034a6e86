import { createPinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { readApi } from '@/api'
import Home from './home.vue'

vi.mock('@/api', async original => ({ ...(await original<object>()), readApi: vi.fn() }))
vi.mock('@/platform/messages', () => ({ toast: vi.fn(), takeBack: vi.fn() }))

test('the page shows everything that could be loaded, and 重试 loads the rest', async () => {
  const answers: Record<string, unknown> = {
    // Counts without a tile are ignored.
    '/admin/home/msg_total': { drafts: { total: 9 }, not_approve: { total: 3 }, not_todo: { total: 0 } },
  }
  vi.mocked(readApi).mockImplementation(async url => {
    if (!answers[url]) throw {}
    return answers[url]
  })
  const host = document.createElement('div')
  createApp(Home).use(createPinia()).mount(host)

  const tiles = () => [...host.querySelectorAll('.counters button')].map(tile => tile.textContent?.trim())
  await vi.waitFor(() => expect(tiles()).toEqual(['3 我发起的', '未读消息', '待我审批', '已办流程']))
  answers['/admin/home/my_inform'] = [{ id: 4, title: '放假通知' }]
  host.querySelector<HTMLElement>('.page-problem .main')?.click()
  await vi.waitFor(() => expect(host.querySelector('.notice')?.textContent).toContain('放假通知'))
})
