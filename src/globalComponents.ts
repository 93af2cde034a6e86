import type { App, Component } from 'vue'
import { latePart } from './platform/latePart'

type Load = () => Promise<{ default: Component }>

/** Components that pages can use without an import. Each is loaded on first use. */
const shared: Record<string, Load> = {
  navbar: () => import('./components/Navbar.vue'),
  globalTable: () => import('./components/GlobalTable.vue') as ReturnType<Load>,
  search: () => import('./forms/SearchFilter.vue') as ReturnType<Load>,
  modal: () => import('./components/Modal.vue'),
  moveBoll: () => import('./components/MoveBoll.vue'),
  custom: () => import('./forms/FormComponent.vue') as ReturnType<Load>,
  upload: () => import('./forms/files/Upload.vue'),
  footerButton: () => import('./forms/FooterButton.vue'),
  globalFile: () => import('./components/GlobalFile.vue'),
  approve: () => import('./approval/ApproveChain.vue'),
  'scroll-page': () => import('./components/ScrollPage.vue'),
  chooseInput: () => import('./components/ChooseInput.vue'),
  noneList: () => import('./components/NoneList.vue'),
  newUpload: () => import('./forms/files/NewUpload.vue'),
}

export function registerComponents(app: App) {
  for (const [name, load] of Object.entries(shared)) app.component(name, latePart(load))
}
