import { createPinia, setActivePinia } from 'pinia'
import { afterEach, expect, test, vi } from 'vitest'
import { openTrial } from '@/records/page.trial'
import { useUserStore } from '@/store/user'
import EditInfor from './pages/editInfor/index.vue'

let page: ReturnType<typeof openTrial>
afterEach(() => page.close())

test.each([
  [5, '王建国'],
  [6, '李晓峰'],
])('a loaded profile is used only if its user is still signed in (%i)', async (id, name) => {
  setActivePinia(createPinia())
  const user = useUserStore()
  user.userInfo = { id: 5, username: '王芳' }
  const serve = () => {
    user.userInfo = { id, username: '李晓峰' }
    return { id: '5', username: '王建国' }
  }
  page = openTrial(EditInfor, {}, serve)
  await vi.waitFor(() => expect(document.querySelector('.profile')).not.toBeNull())
  expect(user.userInfo.username).toBe(name)
})
