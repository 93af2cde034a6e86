import { describe, expect, it, vi } from 'vitest'
import {
  buildRequiredRules,
  decodeFormValues,
  encodeFormValues,
  normalizeFormFields,
  readSettings,
  splitFormFields,
} from './pipeline'
import type { FormFieldSetting } from './types'

const field = (kind: string, more: object = {}) =>
  normalizeFormFields([
    { id: 3, _fc_drag_tag: kind, name: 'x', title: '名称', props: '{}', ...more },
  ])[0] as FormFieldSetting
const files = [
  { id: 5, filename: 'a.pdf' },
  { id: 9, filename: 'b.pdf' },
]

describe('normalizeFormFields', () => {
  it('reads the settings of the server', () => {
    expect(
      field('radio', { props: '{"formRow":4}', options: '[{"label":"是","value":1}]', required: 1 }),
    ).toMatchObject({ id: '3', props: { formRow: 4 }, options: [{ label: '是', value: 1 }], required: true })
  })

  it.each([
    ['inputNumber', '', 0],
    ['inputNumber', 12, 12],
    ['CustomFileUpload', 'a default', []],
    ['upload', undefined, []],
    ['input', 'a default', 'a default'],
  ])('starts %s with the default %j as %j', (kind, value, start) => {
    expect(field(kind, { value }).value).toEqual(start)
  })

  it.each([
    [{}, false],
    [{ props: { inactiveValue: 'no' } }, 'no'],
    [{ can_deleted: 1 }, '关闭'],
  ])('starts a switch off with the settings %j', (settings, start) => {
    expect(field('switch', settings).value).toBe(start)
  })

  it.each([
    ['select', { valuedisabled: true, formRow: 4 }],
    ['datePicker', { formRow: 4 }],
  ])('keeps only the meaningful props of a %s', (_fc_drag_tag, props) => {
    const sent = { valuedisabled: true, formRow: 4, placeholder: '', maxlength: '' }
    expect(readSettings([{ _fc_drag_tag, name: 'x', title: '名称', props: sent }])[0]?.props).toEqual(props)
  })

  it('leaves out a field whose settings cannot be parsed', () => {
    const error = vi.spyOn(console, 'error').mockImplementation(() => {})
    const names = normalizeFormFields([
      { name: 'a', props: '' },
      { name: 'b', props: '{}', options: '' },
      { name: 'c', props: '{}', options: '[' },
    ]).map(({ name }) => name)
    expect(names).toEqual(['b'])
    expect(error).toHaveBeenCalledTimes(2)
  })

  it('does not change settings that pages share', () => {
    const shared = [{ name: 'x', title: '是否', props: {}, options: [{ label: '是', value: 1 }] }]
    const fields = normalizeFormFields(shared)
    decodeFormValues(fields, {})
    for (const { props } of fields) props.title = '张三'
    expect(shared).toEqual([{ name: 'x', title: '是否', props: {}, options: [{ label: '是', value: 1 }] }])
  })
})

it('splits rich text and files from the other fields', () => {
  const fields = ['input', 'fcEditor', 'upload', 'radio', 'CustomFileUpload'].map(kind => field(kind))
  const [input, editor, upload, radio, attachments] = fields
  expect(splitFormFields(fields)).toEqual({
    richTextData: [editor],
    fileList: [upload, attachments],
    formData: [input, radio],
  })
})

describe('an added field', () => {
  it.each([
    ['textarea', '[1, 2]', '[1, 2]'],
    ['checkbox', 'a,b', ['a', 'b']],
    ['checkbox', '1', ['1']],
    ['checkbox', '', ['']],
    ['checkbox', null, []],
    ['dateRange', '2024-03-01~2024-03-05', ['2024-03-01', '2024-03-05']],
    ['dateRange', undefined, ''],
    ['upload', '[{"id":5}]', [{ id: 5 }]],
    ['upload', '5,9', '5,9'],
    ['switch', '', ''],
    ['switch', '开启', '开启'],
  ])('of kind %s decodes %j to %j', (kind, stored, edited) => {
    expect(decodeFormValues([field(kind, { can_deleted: 1 })], { x: stored })).toEqual({ x: edited })
  })

  it.each([
    ['checkbox', ['a', 'b'], 'a,b'],
    ['dateRange', ['2024-03-01', '2024-03-05'], '2024-03-01~2024-03-05'],
    ['dateRange', '2024-03-01,2024-03-05', '2024-03-01~2024-03-05'],
    ['upload', files, JSON.stringify(files)],
    ['CustomFileUpload', files, '5,9'],
    ['input', true, 'true'],
    ['datePicker', null, ''],
  ])('of kind %s encodes %j to %j', (kind, edited, stored) => {
    expect(encodeFormValues([field(kind, { can_deleted: 1 })], { x: edited })).toEqual({ x: stored })
  })

  it.each(['007', '3E2', '110101199003071234', '1.50', '"好"', 'true', 'null', '[1]', '{}'])(
    'keeps the text %s as it is',
    text => {
      for (const kind of ['input', 'textarea', 'select', 'fcEditor', 'rate']) {
        const fields = [field(kind, { can_deleted: 1 })]
        expect(encodeFormValues(fields, decodeFormValues(fields, { x: text })), kind).toEqual({ x: text })
      }
    },
  )

  it('stores the labels of its options', () => {
    const choice = field('radio', { can_deleted: 1, options: [{ label: '甲', value: 1 }] })
    const toggle = field('switch', { can_deleted: 1 })
    decodeFormValues([choice, toggle], {})
    expect(choice.options).toEqual([{ label: '甲', value: '甲' }])
    expect(toggle.props).toEqual({ activeValue: '开启', inactiveValue: '关闭' })
  })
})

describe('a built-in field', () => {
  it('holds numbers as texts, as its options do', () => {
    const choice = field('select', { options: [{ text: '甲', value: 1 }] })
    expect(decodeFormValues([choice], { x: 1 })).toEqual({ x: '1' })
    expect(choice.options).toEqual([{ text: '甲', value: '1' }])
  })

  it.each([
    ['CustomFileUpload', files, '5,9'],
    ['CustomFileUpload', [], ''],
    ['CustomFileUpload', '5,9', '5,9'],
    ['upload', files, files],
    ['switch', false, false],
    ['checkbox', ['1'], ['1']],
  ])('of kind %s encodes %j to %j', (kind, edited, stored) => {
    const values = { x: edited, line: [{ id: 1 }] }
    expect(encodeFormValues([field(kind)], values)).toEqual({ x: stored, line: [{ id: 1 }] })
    expect(values.x).toBe(edited)
  })
})

describe('buildRequiredRules', () => {
  it.each([
    ['文本', true],
    ['  ', false],
    ['', false],
    [undefined, false],
    [null, false],
    [0, true],
    [Number.NaN, false],
    [false, true],
    [[], false],
    [[''], false],
    [files, true],
    [{}, false],
    [new Map([[1, 1]]), true],
    [new Set(), false],
  ])('%j passes: %s', (value, passes) => {
    const [rule] = buildRequiredRules([field('select', { required: 1 })]).x ?? []
    expect(rule?.message).toBe('请输入名称')
    expect(rule?.validator(value)).toBe(passes)
  })

  it('has no rules for hidden and optional fields', () => {
    const hidden = [
      field('input', { required: 1, props: { disabled: true } }),
      field('input', { required: 1, title: 'id' }),
      field('input', { required: 0 }),
    ]
    expect(buildRequiredRules(hidden)).toEqual({})
  })
})
