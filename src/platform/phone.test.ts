import { beforeEach, expect, test, vi } from 'vitest'

const { listeners } = vi.hoisted(() => ({ listeners: new Map<string, (event: unknown) => void>() }))
vi.mock('./device', () => ({ hasPush: true, isPhone: true }))
vi.mock('@capacitor/push-notifications', () => ({
  PushNotifications: {
    addListener: async (name: string, hear: (event: unknown) => void) => listeners.set(name, hear),
    unregister: vi.fn(),
  },
}))
const never = () => new Promise(() => {})
vi.mock('@capacitor/preferences', () => ({ Preferences: { keys: never, set: never } }))

const { keepStorage, watchPush } = await import('./phone')
beforeEach(() => vi.useRealTimers())

const payload = { type: 'project_visa', process_id: 7 }
test.each([
  ['sent as an object', { payload }],
  ['sent as a JSON text', { payload: JSON.stringify(payload), from: 'the push service' }],
  ['sent as separate fields', payload],
])('reads the payload of a notification %s', async (_, data) => {
  const hear = vi.fn()
  await watchPush(hear)
  listeners.get('pushNotificationActionPerformed')?.({ notification: { data } })
  expect(hear).toHaveBeenCalledExactlyOnceWith({ type: 'click', data: { payload } })
})

test('the app starts even if the second copy of its storage never arrives', async () => {
  vi.useFakeTimers()
  const started = keepStorage()
  await vi.waitFor(() => expect(vi.getTimerCount()).toBeGreaterThan(0))
  await vi.advanceTimersByTimeAsync(2000)
  await started
})
