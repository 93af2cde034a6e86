import type { Component } from 'vue'
import Guide from './routes/pages/info-page.vue'
import SignIn from './routes/pages/login/index.vue'
import Home from './routes/pages/tabbar/home.vue'

/** The pages that a start leads to come with it. The table of all others is fetched when first needed. */
export const firstPages: Record<string, Component> = {
  'pages/info-page': Guide,
  'pages/login/index': SignIn,
  'pages/tabbar/home': Home,
}
const others = () => import('./routes')

export const findPage = async (route: string) => (await others()).findPage(route)

/** Fetches what the user is likely to need next. */
export const fetchNext = () => void others().catch(() => {})
