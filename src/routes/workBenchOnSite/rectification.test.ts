import { expect, test, vi } from 'vitest'
import { openRoute } from '../openRoute.trial'

test('a notice is sent with its inspection and the failed items, even if its form has no fields for them', async () => {
  const item = [
    { id: 1, check_name: '护栏', inspect_result: 1 },
    { id: 2, check_name: '配电箱', inspect_result: 0, remark: '未上锁' },
  ]
  const sent = vi.fn()
  const route = 'workBenchOnSite/pages/safety/inspect/rectify'
  const close = await openRoute(route, { id: '8' }, 5, (path, { body }) => {
    if (path.endsWith('/rectify/add')) sent(JSON.parse(String(body)))
    const data = path.includes('/inspect/look/') ? { id: 8, project_id: 3, item } : { custom_set: [] }
    return JSON.stringify({ code: 200, msg: '', data })
  })
  ;[...document.querySelectorAll('button')].find(button => button.textContent?.trim() === '提交')?.click()
  await vi.waitFor(() => expect(sent).toHaveBeenCalledOnce())
  const [notice] = sent.mock.calls[0] ?? []
  expect(notice).toMatchObject({
    quality_safety_id: '8',
    item: [{ quality_safety_item_id: 2, inspect_name: '配电箱', inspect_remark: '未上锁' }],
  })
  expect(notice).not.toHaveProperty('id')
  close?.()
})
