import { expect, test, vi } from 'vitest'
import { createApp, h, nextTick, ref } from 'vue'

Reflect.deleteProperty(HTMLElement.prototype, 'inert')
Reflect.deleteProperty(AbortSignal, 'timeout')
await import('./oldPhones')

test('a form that was locked while sending is unlocked again on the oldest phones', async () => {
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

test('a request without an answer ends in time on the oldest phones', async () => {
  const signal = AbortSignal.timeout(10)
  await vi.waitFor(() => expect(signal.aborted).toBe(true))
})
