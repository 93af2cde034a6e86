import { expect, test } from 'vitest'
import { nextTick, reactive } from 'vue'
import { followValues } from '@/records/form/followValues'
import plan from './pages/progressTotal'

test('changing a date or the duration of a plan updates the others', async () => {
  const values = reactive<Record<string, unknown>>({ plan_start_time: '', plan_end_time: '', duration: 0 })
  followValues(plan.family.form?.computed, values, Object.keys(values))
  const after = async (change: object) => {
    Object.assign(values, change)
    await nextTick()
    return [values.plan_start_time, values.plan_end_time, Number(values.duration)]
  }

  expect(await after({ duration: '10' })).toEqual(['', '', 10])
  expect(await after({ plan_start_time: '2024-01-30' })).toEqual(['2024-01-30', '2024-02-09', 10])
  expect(await after({ duration: '2' })).toEqual(['2024-01-30', '2024-02-01', 2])
  // Keep a number that is still being typed, such as "12.5" on the way to "12.55".
  expect(await after({ duration: '12.5' })).toEqual(['2024-01-30', '2024-02-12', 12.5])
  expect(await after({ duration: '.' })).toEqual(['2024-01-30', '2024-01-30', Number.NaN])
  expect(await after({ plan_end_time: '2024-02-29' })).toEqual(['2024-01-30', '2024-02-29', 30])
  expect(await after({ plan_start_time: '2024-03-01' })).toEqual(['2024-03-01', '2024-03-31', 30])
})
