import type { Component } from 'vue'
import type { Query } from './platform/pages'
import Guide from './routes/pages/info-page.vue'
import SignIn from './routes/pages/login/index.vue'
import Home from './routes/pages/tabbar/home.vue'
import { loadOnce } from './utils/loadOnce'

/** The pages that the app usually starts with, part of its first download. The table of all others is loaded later. */
export const firstPages: Record<string, Component> = {
  'pages/info-page': Guide,
  'pages/login/index': SignIn,
  'pages/tabbar/home': Home,
}
const others = loadOnce(() => import('./routes'))

export const fetchPage = async (route: string, query: Query) => (await others()).findPage(route, query)

/**
 * Preloads what is likely to be needed next: the code that draws nine pages in ten, and the messages, which must also
 * work without a network.
 */
export const fetchNext = () =>
  void Promise.allSettled([
    others(),
    import('./platform/messageControls'),
    import('./platform/desk'),
    import('./records/list/RecordList.vue'),
    import('./records/detail/RecordDetail.vue'),
    import('./records/form/RecordForm.vue'),
  ])
