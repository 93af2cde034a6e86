import { expect, test } from 'vitest'
import { createApp, h } from 'vue'
import { normalizeFormFields } from '@/forms/pipeline'
import { optionsOf, yesNoLabels } from '@/utils/labels'
import type { AnyFields } from '../fields'
import type { AnyRecord } from '../record'
import RecordFields from './RecordFields.vue'

const declared: AnyFields = {
  coded: { options: optionsOf(yesNoLabels) },
  payer: { from: 'payer' },
  secret: { shows: record => record.secret && '******' },
}

/** The text next to the title of a field with these settings. */
function shownAs(
  name: string,
  record: AnyRecord,
  { isCommon = false, ...settings }: { isCommon?: boolean; options?: string },
) {
  const fields = normalizeFormFields([{ name, title: name, _fc_drag_tag: 'input', props: '{}', ...settings }])
  const host = document.createElement('div')
  createApp(() => h(RecordFields, { record, fields, declared, isCommon })).mount(host)
  return host.querySelector('dd')?.textContent?.trim()
}

const options = '[{"label":"现场签证","value":"1"},{"label":"设计变更","value":"6"}]'

test.each([
  ['0', 'floors', { floors: 0 }, {}],
  ['-', 'floors', { floors: '' }, {}],
  ['-', 'floors', { floors: null }, {}],
  ['-', 'floors', { floors: false }, {}],
  ['-', 'floors', {}, {}],
  ['现场签证', 'type', { type: 1 }, { options }],
  ['7', 'type', { type: 7 }, { options }],
  ['否', 'coded', { coded: '0' }, { options }],
  ['设计变更', 'coded', { coded: 6 }, { options }],
  ['7', 'coded', { coded: 7 }, {}],
  ['-', 'coded', { coded: 7 }, { isCommon: true }],
  ['******', 'secret', { secret: 'open sesame' }, {}],
  ['-', 'secret', { secret: '' }, {}],
  ['13800000001', 'principal', { principal: '13800000001' }, {}],
  ['-', 'payer', { payer: 5 }, {}],
  ['澜岳建设', 'firm_id', { firm_id: 3, firm_name: '澜岳建设' }, {}],
] as const)('shows %o for %s of %o', (text, name, record, settings) => {
  expect(shownAs(name, record, settings)).toBe(text)
})

test('counts files and hidden fields for the places of inserted rows', () => {
  const fields = normalizeFormFields([
    { name: 'a', title: 'a', _fc_drag_tag: 'CustomFileUpload', props: '{}' },
    { name: 'b', title: 'b', _fc_drag_tag: 'input', props: '{"disabled":true}' },
    { name: 'c', title: 'c', _fc_drag_tag: 'input', props: '{}' },
    { name: 'd', title: 'd', _fc_drag_tag: 'input', props: '{}' },
  ])
  const host = document.createElement('div')
  createApp(() => h(RecordFields, { record: {}, fields, inserts: { 3: { e: 'e' } } })).mount(host)
  expect([...host.querySelectorAll('dt')].map(title => title.textContent)).toEqual([...'ced'])
})

test('appends inserted rows in order if there are too few fields', () => {
  const fields = normalizeFormFields([
    { name: 'a', title: 'a', _fc_drag_tag: 'input', props: '{}' },
    { name: 'b', title: 'b', _fc_drag_tag: 'input', props: '{}' },
  ])
  const inserts = { 1: { c: 'c' }, 10: { d: 'd', e: 'e' }, 11: { f: 'f', left: () => undefined } }
  const host = document.createElement('div')
  createApp(() => h(RecordFields, { record: {}, fields, inserts })).mount(host)
  expect([...host.querySelectorAll('dt')].map(title => title.textContent)).toEqual([...'acbdef'])
})
