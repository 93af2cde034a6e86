import { afterAll, vi } from 'vitest'

/** Code that arrives only after the last test would find no browser any more, and fail. */
afterAll(() => vi.dynamicImportSettled())
