import { expect, test, vi } from 'vitest'
import { openPage } from '@/platform/pages'
import { openRecordDetail, type RecordType } from './recordTypePages'

vi.mock('@/platform/pages', () => ({ openPage: vi.fn() }))

test('opens the page of the type', () => {
  openRecordDetail('project_visa', 7)
  expect(openPage).toHaveBeenCalledExactlyOnceWith(
    'subPages/pages/detail/examine-detail',
    {
      id: 7,
      marking: 'project_visa',
      title: '签证变更详情',
    },
    {},
  )
})

test.each([
  ['project_list', ''],
  ['project_list', 0],
  ['project_list', '0'],
  ['project_list', undefined],
  ['custom_system_user', 5],
  [undefined, 12],
  ['a type of tomorrow' as RecordType, 12],
] as const)('opens nothing for %o with the id %o', (type, id) => {
  vi.mocked(openPage).mockClear()
  openRecordDetail(type, id)
  expect(openPage).not.toHaveBeenCalled()
})
