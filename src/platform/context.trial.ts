import { makeContext, type PageContext } from './pages'

/** The context for a page that a test mounts. The page isn't on the stack, so closing it does nothing. */
export function trialContext(own: Partial<PageContext>): PageContext {
  const page = { key: 0, route: '', query: {}, address: '', hears: {}, opener: undefined, place: 0 }
  return { ...makeContext(page).context, close: async () => {}, ...own }
}
