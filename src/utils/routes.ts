/** The four tabs, in their order. They are switched to, never opened on top of a page. */
export const tabs = [
  { route: 'pages/tabbar/home', text: '首页', icon: 'home' },
  { route: 'pages/tabbar/project', text: '项目', icon: 'project' },
  { route: 'pages/tabbar/workbench', text: '工作台', icon: 'workbench' },
  { route: 'pages/tabbar/mine', text: '我的', icon: 'mine' },
] as const

export const isTab = (route: string) => tabs.some(tab => tab.route === route)
