import { expect, test } from 'vitest'
import { createApp, h, nextTick, ref } from 'vue'

test('a form that was locked while sending is unlocked again on the oldest phones', async () => {
  Reflect.deleteProperty(HTMLElement.prototype, 'inert')
  await import('./oldPhones')
  const root = document.createElement('div')
  const busy = ref(false)
  createApp(() => h('form', { inert: busy.value })).mount(root)
  const isLocked = async (value: boolean) => {
    busy.value = value
    await nextTick()
    return root.querySelector('[inert]') !== null
  }
  expect([await isLocked(false), await isLocked(true), await isLocked(false)]).toEqual([false, true, false])
})
