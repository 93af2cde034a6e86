/** The four tabs, in their order. They are switched to, never opened on top of a page. */
export const tabs = [
  { route: 'pages/tabbar/home', text: '首页', icon: 'home' },
  { route: 'pages/tabbar/project', text: '项目', icon: 'project' },
  { route: 'pages/tabbar/workbench', text: '工作台', icon: 'workbench' },
  { route: 'pages/tabbar/mine', text: '我的', icon: 'mine' },
] as const

export const isTab = (route: string) => tabs.some(tab => tab.route === route)

const pulled = [
  /^pages\/tabbar\/(project|workbench)$/,
  /^(workBenchTender|workFinance|workBenchBasics|workBenchProgress|workBenchOnSite|workBenchLabourservice)\/pages\/.*\/index$/,
  /^workBenchBasics\/pages\/materials\/(form|look)$/,
  /^subPages\/pages\/home\/(not|my)_\w+$/,
  /^z_subPackage_myInfor\/pages\/address-books\/index$/,
]
const notPulled = [
  'workBenchTender/pages/tenderBoard/index',
  'workFinance/pages/projectBoard/index',
  'workFinance/pages/manageBoard/index',
  'workBenchBasics/pages/btypeNature/index',
  'workBenchBasics/pages/chooseSetting/index',
]
/** Whether a pull at the top of the page loads it again. */
export const pullsDown = (route: string) =>
  pulled.some(rule => rule.test(route)) && !notPulled.includes(route)
