import type { Component } from 'vue'

/** The pages that a start can lead to are known here; the table of all others is fetched when first needed. */
const first: Record<string, () => Promise<{ default: Component }>> = {
  'pages/login/index': () => import('./routes/pages/login/index.vue'),
  'pages/tabbar/home': () => import('./routes/pages/tabbar/home.vue'),
}
const others = () => import('./routes')

export async function findPage(route: string): Promise<Component | undefined> {
  const page = first[route]
  return page ? (await page()).default : (await others()).findPage(route)
}

/** Fetches what the user is likely to need next. */
export const fetchNext = () => void others().catch(() => {})
