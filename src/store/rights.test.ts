import { afterEach, expect, test } from 'vitest'
import { computed } from 'vue'
import { storage } from '@/platform/storage'
import { hasPermission, useHasFooterPermission, usePermission } from './rights'

afterEach(() => localStorage.clear())

const none = {
  hasAddPermission: false,
  hasEditPermission: false,
  hasDeletePermission: false,
  hasStatePermission: false,
  hasOtherPermission: false,
}

test.each([
  ['nothing stored', [], ['pay/add', 'allDel'], {}],
  ['the asked key', ['pay/add', 'other/edit'], ['pay/add', 'pay/edit'], { hasAddPermission: true }],
  ['deleting everywhere', ['allDel'], ['pay/del'], { hasDeletePermission: true }],
  ['deleting, asked by its own name', ['allDel'], ['allDel'], { hasDeletePermission: true }],
  ['deleting in one place', ['pay/del'], ['pay/del'], {}],
  ['an action without a flag', ['pay/update'], ['pay/update'], {}],
])('rights with %s', (_, held, asked, granted) => {
  if (held.length)
    storage.set(
      'buttonAuth',
      held.map(name => ({ name })),
    )
  expect(usePermission(asked)).toEqual({ ...none, ...granted })
})

test('rights that arrive after the page has opened still apply to it', () => {
  const rights = usePermission(['pay/add'])
  const mayAdd = computed(() => rights.hasAddPermission)
  expect(mayAdd.value).toBe(false)
  storage.set('buttonAuth', [{ name: 'pay/add' }])
  expect(mayAdd.value).toBe(true)
})

test('a right can come from a button or from any level of the menu', () => {
  expect(hasPermission('pay')).toBe(false)
  storage.set('buttonAuth', [{ name: 'pay/del' }])
  storage.set('menu', [{ name: 'finance', children: [{ name: 'pay' }] }])
  expect(['pay/del', 'pay', 'finance', 'pay/add'].map(hasPermission)).toEqual([true, true, true, false])
})

test.each([
  ['no menu', undefined, false],
  ['a nested node', [{ marking: 'a', children: [{ marking: 'pay', is_approval: 1 }] }], true],
  ['an overriding child', [{ marking: 'pay', is_approval: 1, children: [{ marking: 'pay' }] }], false],
  [
    'an overriding later node',
    [
      { marking: 'pay', is_approval: 0 },
      { marking: 'pay', is_approval: 1 },
    ],
    true,
  ],
])('approval by %s', (_, menu, approval) => {
  if (menu) storage.set('menu', menu)
  expect(useHasFooterPermission('pay').hasApprovePermission).toBe(approval)
})
