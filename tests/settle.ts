import { afterAll, afterEach, expect, vi } from 'vitest'

/** The default timeout of a second is too short on a busy machine. */
const { waitFor } = vi
vi.waitFor = (isSo, options = {}) =>
  waitFor(isSo, typeof options === 'number' ? options : { timeout: 10_000, ...options })

/** happy-dom has no `window.stop`. */
if ('window' in globalThis) window.stop ??= () => {}

/** The page stays inert for a moment after a save. The next test needs it free. */
afterEach(() => vi.waitFor(() => expect(globalThis.document?.body.inert).not.toBe(true)))

/** Code that is still loading when the last test ends would fail, because the DOM is gone. */
afterAll(() => vi.dynamicImportSettled())
