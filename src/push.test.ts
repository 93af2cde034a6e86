import { beforeEach, expect, test, vi } from 'vitest'
import { topPage } from './platform/pages'
import { storage } from './platform/storage'
import { hearPush } from './push'

const tap = async (type: string) => {
  await hearPush({ type: 'click', data: { payload: { type, process_id: 7 } } })
  vi.advanceTimersByTime(100)
}
beforeEach(() => {
  vi.useFakeTimers()
  storage.set('token', 'signed in')
})

test('a tapped notification opens its record, if its type has a page', async () => {
  await tap('project_visa')
  const opened = topPage.value
  expect(opened?.route).toBe('subPages/pages/detail/examine-detail')
  expect(opened?.query).toEqual({ id: '7', title: '签证变更详情', marking: 'project_visa' })

  for (const type of ['custom_system_user', 'constructor', 'no such type']) await tap(type)
  expect(topPage.value).toBe(opened)
})

test('a tapped notification waits until saving is done and the dialog is answered', async () => {
  const before = topPage.value
  const dialog = document.body.appendChild(document.createElement('div'))
  dialog.className = 'van-dialog'
  document.body.inert = true
  await tap('project_visa')
  document.body.inert = false
  vi.advanceTimersByTime(1000)
  expect(topPage.value).toBe(before)
  dialog.style.display = 'none'
  vi.advanceTimersByTime(100)
  expect(topPage.value).not.toBe(before)
})

test('a tapped notification opens the sign-in page if nobody is signed in', async () => {
  storage.remove('token')
  await tap('project_visa')
  expect(topPage.value?.route).toBe('pages/login/index')
})
