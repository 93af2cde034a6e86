import { expect, test, vi } from 'vitest'
import { getTableSetting } from '@/api'
import { useSearch } from '@/records/list/useSearch'
import { families } from './allDeclared.trial'

vi.mock('@/api', async original => ({ ...(await original<object>()), getTableSetting: vi.fn() }))

const entered = '2024-03-01,2024-03-31'
const between = (from: string, to: string, more: object = {}) => ({
  [from]: '2024-03-01 00:00:00',
  [to]: '2024-03-31 23:59:59',
  ...more,
})

/* Each list of a business server expects its own names for date ranges, and ignores all others. */
test.each([
  ['project_receipt', 'time', between('start_time', 'end_time')],
  ['material_put', 'time', between('start_time', 'end_time')],
  ['staff_leave', 'createtime', between('start_time', 'end_time')],
  ['construction_contract', 'createtime', between('reach_time_start', 'reach_time_end')],
  ['staff_salary', 'createtime', between('reach_time_start', 'reach_time_end')],
  ['inform_notice', 'createtime', between('createtime_start', 'createtime_end')],
  ['tender_project', 'tender_time', between('tender_start_time', 'tender_end_time')],
  ['tender_enroll', 'use_time', between('enroll_start_time', 'enroll_end_time')],
  ['car_apply', 'use_time', between('start_time', 'end_time')],
  ['car_driver', 'end_time', between('end_time_start', 'end_time_end')],
  ['seal_lend', 'sealerTime', between('sealer_start_time', 'sealer_end_time')],
  ['labour_team', 'time', between('start_time', 'end_time', { time: entered })],
  ['labour_team', 'createtime', { createtime: entered }],
  ['seal_apply', 'createtime', { createtime: entered }],
  ['basics_material', 'createtime', { createtime: entered }],
])('%s sends the range of %s under the names that its list expects', async (type, prop, sent) => {
  const { marking, fields } = families.find(family => family.marking === type && family.card) ?? {}
  expect(marking).toBe(type)
  const setting = { prop, label: '日期', inquireType: 'dateRange' }
  vi.mocked(getTableSetting).mockResolvedValue({ code: 200, msg: '', data: [setting] })
  const { entries, values, filter } = useSearch({ marking, fields })
  await vi.waitFor(() => expect(entries.value).toHaveLength(1))
  values[prop] = entered
  expect(filter()).toEqual(sent)
})
