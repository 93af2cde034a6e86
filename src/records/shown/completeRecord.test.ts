import { expect, test } from 'vitest'
import { parseAnswer } from '@/api/answers'
import { normalizeFormFields } from '@/forms/pipeline'
import { completeRecord } from './completeRecord'

test('midnight is only kept for fields with a time, as the form or the list declares them', () => {
  const midnight = '2026-05-01 00:00:00'
  const came = { start_time: midnight, end_time: '0000-00-00 00:00:00', plan_time: midnight, day: midnight }
  const { data } = parseAnswer(JSON.stringify({ code: 200, data: came }))
  const fields = normalizeFormFields([
    { name: 'start_time', _fc_drag_tag: 'dateTimePicker', props: {} },
    { name: 'end_time', _fc_drag_tag: 'dateTimePicker', props: {} },
    { name: 'day', _fc_drag_tag: 'datePicker', props: {} },
  ])
  expect(completeRecord({ times: ['plan_time'] }, data, fields)).toEqual({
    start_time: midnight,
    end_time: '',
    plan_time: midnight,
    day: '2026-05-01',
  })
})
