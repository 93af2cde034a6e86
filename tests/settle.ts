import { afterAll, afterEach, expect, vi } from 'vitest'

/** A second, as it usually is, would be too short on a busy machine. */
const { waitFor } = vi
vi.waitFor = (isSo, options = {}) =>
  waitFor(isSo, typeof options === 'number' ? options : { timeout: 10_000, ...options })

/** The browser of these tests loads nothing that it could stop. */
if ('window' in globalThis) window.stop ??= () => {}

/** What a test has saved holds the page a little longer. */
afterEach(() => vi.waitFor(() => expect(globalThis.document?.body.inert).not.toBe(true)))

/** Code that arrives only after the last test would find no browser any more, and fail. */
afterAll(() => vi.dynamicImportSettled())
