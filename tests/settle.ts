import { Window } from 'happy-dom'
import { afterAll, afterEach, expect, vi } from 'vitest'

/** The default timeout of a second is too short on a busy machine. */
const { waitFor } = vi
vi.waitFor = (isSo, options = {}) =>
  waitFor(isSo, typeof options === 'number' ? options : { timeout: 10_000, ...options })

if ('window' in globalThis) {
  // happy-dom has none.
  window.stop ??= () => {}
  // Node.js 25 and newer have one of their own, which only works with a file.
  Object.defineProperty(globalThis, 'localStorage', { value: new Window().localStorage, configurable: true })
}

/** The page stays inert for a moment after a save. The next test needs it free. */
afterEach(() => vi.waitFor(() => expect(globalThis.document?.body.inert).not.toBe(true)))

/** Code that is still loading when the last test ends would fail, because the DOM is gone. */
afterAll(() => vi.dynamicImportSettled())
