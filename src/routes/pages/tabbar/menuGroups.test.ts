import { expect, test } from 'vitest'
import type { MenuNode } from '@/store/menu'
import { menuGroups } from './menuGroups'

const node = (title: string, more: Partial<MenuNode> = {}) =>
  ({ id: 1, title, path: 'area', app_path: '', extend: 'none', ...more }) as MenuNode
const module = (title: string, more: Partial<MenuNode> = {}) =>
  node(title, { app_path: 'a/pages/b/index', ...more })

test('a group contains the modules that have a page, even if parts of the menu are missing', () => {
  const menu = [
    node('项目', {
      children: [
        node('无模块'),
        node('无路径', { path: '', children: [module('隐藏')] }),
        node('报表', { path: 'statement/project', children: [module('隐藏')] }),
        node('立项', {
          children: [module('项目'), module('电脑端', { extend: 'pc' }), module('无页面', { app_path: '' })],
        }),
        node('合同', { children: [module('施工合同')] }),
      ],
    }),
    node('空'),
    node('财务', { children: [node('付款', { children: [module('日常付款')] })] }),
  ]
  expect(menuGroups(menu).map(group => [group.title, ...group.modules.map(({ title }) => title)])).toEqual([
    ['项目', '项目', '施工合同'],
    ['空'],
    ['财务', '日常付款'],
  ])
})
