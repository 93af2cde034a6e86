import { createPinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { readApi } from '@/api'
import Home from './home.vue'

vi.mock('@/api', async original => ({ ...(await original<object>()), readApi: vi.fn() }))
vi.mock('@/platform/messages', () => ({ toast: vi.fn() }))

test('a count that no tile shows does not keep the others from theirs', async () => {
  const answers: Record<string, unknown> = {
    '/admin/home/msg_total': { drafts: { total: 9 }, not_approve: { total: 3 }, not_todo: { total: 0 } },
    '/admin/home/my_inform': [],
  }
  vi.mocked(readApi).mockImplementation(async url => {
    if (!answers[url]) throw {}
    return answers[url]
  })
  const host = document.createElement('div')
  createApp(Home).use(createPinia()).mount(host)

  const tiles = () => [...host.querySelectorAll('.counters button')].map(tile => tile.textContent?.trim())
  await vi.waitFor(() => expect(tiles()).toEqual(['3 我发起的', '未读消息', '待我审批', '已办流程']))
})
