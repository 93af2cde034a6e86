import { afterAll, afterEach, expect, vi } from 'vitest'

/** What a test has saved holds the page a little longer. */
afterEach(() => vi.waitFor(() => expect(globalThis.document?.body.inert).not.toBe(true), 3000))

/** Code that arrives only after the last test would find no browser any more, and fail. */
afterAll(() => vi.dynamicImportSettled())
