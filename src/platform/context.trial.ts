import { makeContext, type PageContext } from './pages'

/** What a page that a test mounts finds around it. It lies on no stack: closing it changes nothing. */
export function trialContext(own: Partial<PageContext>): PageContext {
  const page = { key: 0, route: '', query: {}, address: '', hears: {}, opener: undefined, place: 0 }
  return { ...makeContext(page).context, close: async () => {}, ...own }
}
