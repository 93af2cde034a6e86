import { expect, test } from 'vitest'
import {
  approveStatusBadge,
  approveStatusLabels,
  approveStatusOptions,
  certHolderUseStatusLabels,
  certStatusBadges,
  inspectTypeLabels,
  inspectTypeOptions,
  labelOf,
  projectStatusLabels,
  projectStatusOptions,
  riskGradeOptions,
  sexLabels,
  sexOptions,
} from './labels'

test.each([
  ['options by number', approveStatusOptions, -1, '审批驳回'],
  ['options by text', approveStatusOptions, '-1', '审批驳回'],
  ['options with values as text', projectStatusOptions, 2, '在建停工'],
  ['labels made from options', approveStatusLabels, '99', '审批通过'],
  ['labels made from badges', projectStatusLabels, '0', '未开工'],
  ['labels counted from 1', inspectTypeLabels, 0, ''],
  ['badges', certStatusBadges, '6', '停用'],
  ['options of the server', [{ label: '甲', value: 7 }], '7', '甲'],
  ['mixed values', sexLabels, 1, '男'],
  ['a holder in use', certHolderUseStatusLabels, 2 - 1, '在用'],
  ['an unknown code', approveStatusOptions, 2, ''],
  ['no code', approveStatusOptions, '', ''],
  ['a missing code', projectStatusLabels, undefined, ''],
])('labelOf with %s', (_, table, code, text) => {
  expect(labelOf(table, code)).toBe(text)
})

test('options have the codes that the server expects', () => {
  const values = (options: { value: unknown }[]) => options.map(({ value }) => value)
  expect(values(inspectTypeOptions)).toEqual([1, 2, 3])
  expect(values(riskGradeOptions)).toEqual(['0', '1', '2'])
  expect(values(sexOptions)).toEqual(['1', 2, 0])
})

test.each([
  [0, '草稿'],
  ['99', '审批通过'],
  [-99, '无需审批'],
  [undefined, ''],
  ['', ''],
  [2, ''],
])('the badge of status %s reads "%s"', (status, text) => {
  expect(approveStatusBadge(status).text).toBe(text)
})
