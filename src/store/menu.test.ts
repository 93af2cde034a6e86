import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { listMenus } from '@/api'
import { storage } from '@/platform/storage'
import { useMenuStore } from './menu'

vi.mock('@/api', () => ({ listMenus: vi.fn() }))

test('rights that arrive after another user has signed in are ignored', async () => {
  setActivePinia(createPinia())
  const menu = useMenuStore()
  const pc = [{ name: 'auth' }, { name: 'pay/add' }]
  vi.mocked(listMenus).mockResolvedValue({ code: 200, msg: '', data: { pc } })

  storage.set('token', 'director')
  const late = [menu.getMenuListAction(), menu.getButtonPermissionAction()]
  storage.set('token', 'staff')
  await Promise.all(late)
  expect([menu.menuList, menu.buttonAuthList, storage.get('buttonAuth')]).toEqual([[], [], ''])

  await menu.getMenuListAction()
  await vi.waitFor(() => expect(storage.get('buttonAuth')).toEqual([{ name: 'pay/add' }]))
  expect(menu.menuList).toEqual([{ name: 'pay/add' }])
})

test('the menu is available even if the button permissions fail to load', async () => {
  setActivePinia(createPinia())
  storage.remove('buttonAuth')
  vi.mocked(listMenus)
    .mockResolvedValueOnce({ code: 200, msg: '', data: { pc: [{ name: 'pay' }] } })
    .mockRejectedValueOnce({ msg: '系统维护中' })
  expect(await useMenuStore().getMenuListAction()).toEqual([{ name: 'pay' }])
  expect(localStorage.getItem('buttonAuth')).toBeNull()
})
