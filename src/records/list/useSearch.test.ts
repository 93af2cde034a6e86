import { expect, test, vi } from 'vitest'
import { getTableSetting } from '@/api'
import { useSearch } from './useSearch'

vi.mock('@/api', async original => ({ ...(await original<object>()), getTableSetting: vi.fn() }))

const range = (more = {}) => ({ title: '日期', kind: 'dateRange', ...more }) as const

test('a date range is sent as two fields if its ends have names, else as it was entered', () => {
  const { filter, values } = useSearch({
    search: {
      paid: range(),
      time: range(),
      ended: range({ range: ['from', 'to', 'ended'] }),
      worked: range({ range: ['work_from', 'work_to'], days: true }),
      left: range({ range: ['left_from', 'left_to'], days: true }),
      signed: range({ range: ['signed_from', 'signed_to'] }),
    },
  })
  Object.assign(values, {
    time: '2024-05-01,2024-05-31',
    paid: '2024-06-01,2024-06-02',
    ended: '2024-06-03,2024-06-04',
    worked: '2024-07-01,2024-07-02',
  })
  expect(filter()).toEqual({
    time: '2024-05-01,2024-05-31',
    paid: '2024-06-01,2024-06-02',
    from: '2024-06-03 00:00:00',
    to: '2024-06-04 23:59:59',
    ended: '2024-06-03,2024-06-04',
    work_from: '2024-07-01',
    work_to: '2024-07-02',
    left_from: '',
    left_to: '',
    signed: '',
  })
})

test('if no range has names for its ends, `time` or `createtime` is sent as start_time and end_time', () => {
  const { filter, values } = useSearch({ search: { createtime: range(), time: range() } })
  Object.assign(values, { time: '2024-05-01,2024-05-31', createtime: '2024-05-03,2024-05-04' })
  expect(filter()).toEqual({
    start_time: '2024-05-01 00:00:00',
    end_time: '2024-05-31 23:59:59',
    createtime: '2024-05-03,2024-05-04',
  })
  expect(values.time).toBe('2024-05-01,2024-05-31')
})

test('the field options of a page override those of the record type', () => {
  const { filter, values } = useSearch({
    search: { paid: range({ range: ['paid_from', 'paid_to'] }) },
    fields: { paid: { range: ['from', 'to'], days: true } },
  })
  values.paid = '2024-05-01,2024-05-31'
  expect(filter()).toEqual({ paid_from: '2024-05-01', paid_to: '2024-05-31' })
})

test('options that could not be fetched are fetched again when the user opens the field', async () => {
  const find = vi
    .fn()
    .mockRejectedValueOnce({ msg: '没有网络' })
    .mockResolvedValue([{ label: '在建', value: 1 }])
  const { entries, retry } = useSearch({ search: { state: { title: '状态', options: find } } })
  const [state] = entries.value
  await retry.value?.()
  expect([state?.options, retry.value]).toEqual([undefined, expect.any(Function)])
  await Promise.all([state?.retry?.(), state?.retry?.()])
  expect(state?.options).toEqual([{ label: '在建', value: 1 }])
  expect(find).toHaveBeenCalledTimes(2)
})

test('after a failure, the next search fetches the settings, and is repeated with their start values', async () => {
  const again = vi.fn()
  const settings = [{ prop: 'year', label: '年份', inquireType: 'fuzzySearch', value: '2024' }]
  vi.mocked(getTableSetting)
    .mockRejectedValueOnce({ msg: '没有网络' })
    .mockResolvedValueOnce({ code: 200, msg: '', data: settings })
  const { entries, filter, retry } = useSearch({ marking: 'project_list', again })
  await vi.waitFor(() => expect(retry.value).toBeDefined())
  expect(filter()).toEqual({})
  await vi.waitFor(() => expect(again).toHaveBeenCalledOnce())
  expect(entries.value).toHaveLength(1)
  expect(filter()).toEqual({ year: '2024' })
  await vi.waitFor(() => expect(retry.value).toBeUndefined())
})
