import { expect, test } from 'vitest'
import { computed, nextTick, reactive } from 'vue'
import type { FormFieldSetting } from '@/forms/types'
import { difference, exact, product, sum } from '@/utils/money'
import type { AnyLines } from '../lines'
import type { AnyRecord } from '../record'
import { followValues } from './followValues'
import { findMistake, followLines, withPicked } from './formLines'
import { readNamed } from './values'

const values = (lines: AnyRecord[]) => reactive<AnyRecord>({ item: lines, total: '99.00' })
const amounts = (lines: AnyRecord[]) => exact.sum(...lines.map(line => line.money))

test.each([
  ['rounded to cents', 'money', [{ money: 2.25 }, { money: '0.3' }], '2.55'],
  ['exact in decimals', 'money', [{ money: 0.1 }, { money: 0.2 }], '0.30'],
  ['exact for quantities', 'out_count', [{ out_count: 0.125 }, { out_count: '2' }], '2.125'],
  ['the sum of valid amounts only', 'money', [{ money: '' }, { money: '—' }, {}, { money: '7' }], '7.00'],
  ['0 without lines', 'money', [], '0.00'],
  ['the result of a function', amounts, [{ money: '12.5' }, { money: 3 }], '15.5'],
] as const)('a total is %s', (_, total, lines, sum) => {
  const form = values([...lines])
  followLines({ item: { totals: { total } } }, form)
  expect(form.total).toBe(sum)
})

test('a total follows every change of the lines', async () => {
  const form = values([{ money: 1 }, { money: 2 }])
  followLines({ item: { totals: { total: 'money' } } }, form)
  const totals = []
  for (const change of [
    () => form.item.push({ money: 4 }),
    () => form.item.splice(0, 1),
    () => {
      form.item[0].money = '2.5'
    },
    () => {
      form.item = [{ money: 8 }]
    },
  ]) {
    change()
    await nextTick()
    totals.push(form.total)
  }
  expect(totals).toEqual(['7.00', '6.00', '6.50', '8.00'])
})

test('a stored total stays until the lines change', async () => {
  const form = values([])
  followLines({ item: { totals: { total: 'money' } } }, form, ['total'])
  await nextTick()
  expect(form.total).toBe('99.00')
  form.item.push({ money: 0 })
  await nextTick()
  expect(form.total).toBe('0.00')
})

test('totals of several tables can be summed', async () => {
  const form = reactive<AnyRecord>({ workers: [{ wage: '0.1' }], teams: [{ money: 2 }], lead: '5' })
  followLines({ workers: { totals: { wages: 'wage' } }, teams: { totals: { team_money: 'money' } } }, form)
  followValues({ money: ({ wages, team_money, lead }) => sum(wages, team_money, lead) }, form, [])
  expect(form.money).toBe('7.10')
  form.workers[0].wage = '0.25'
  form.teams.push({ money: 1 })
  await nextTick()
  expect(form.money).toBe('8.25')
})

test('a computed value is updated when the name of a chosen record changes', async () => {
  const form = reactive<AnyRecord>({ title: '', project_id: 8 })
  const fields = reactive([{ name: 'project_id', props: { title: '云溪小学' } }]) as FormFieldSetting[]
  const shown = computed(() => form.title)
  expect(shown.value).toBe('')
  followValues({ title: ({ project_name }) => `${project_name}_日报` }, readNamed(fields, form), [])
  expect(shown.value).toBe('云溪小学_日报')
  Object.assign(fields[0]?.props ?? {}, { title: '临江新城' })
  await nextTick()
  expect(shown.value).toBe('临江新城_日报')
})

test.each([
  ['are added', undefined, ['7 old', '8 old', '7 new', '9 new']],
  ['are added, unless their key is already there', 'material_id', ['7 old', '8 old', '9 new']],
])('picked lines %s', (_, key, expected) => {
  const lines = [7, 8].map(material_id => ({ material_id, text: `${material_id} old` }))
  const picked = ['7', '9'].map(material_id => ({ material_id, text: `${material_id} new` }))
  const found = withPicked({ ...(key && { key }) }, lines, picked)
  expect(found.map(line => line.text)).toEqual(expected)
})

const settled = { computed: { money: (line: AnyRecord) => product(line.count, line.price) } }
test.each<[string, Partial<AnyLines>, string[], AnyRecord, AnyRecord, string]>([
  ['is there at once', settled, [], { count: '3', price: '0.1' }, {}, '0.30'],
  ['follows its sources', settled, [], { count: 1, price: '33.333' }, { count: 3 }, '100.00'],
  ['is 0 without valid sources', settled, [], { count: '', price: 5 }, { price: 'x' }, '0.00'],
  ['stays as typed', settled, ['money'], { count: 2, price: 5, money: '9' }, { price: 5 }, '9'],
  [
    'stays as typed until a source changes',
    settled,
    ['money'],
    { count: 2, price: 5, money: '9' },
    { count: 3 },
    '15.00',
  ],
  [
    'replaces the stored value, even with the same result as before',
    { computed: { money: line => product(line.count, line.rate) } },
    ['money'],
    { count: 1, rate: 0, money: '130' },
    { count: 2 },
    '0.00',
  ],
  [
    'can depend on another one',
    { computed: { money: line => difference(line.gross, 1), gross: line => product(line.count, 2) } },
    [],
    { count: 1 },
    { count: 4 },
    '7.00',
  ],
])('a computed field of a line %s', async (_, declared, editable, start, change, money) => {
  const line = reactive(start)
  followValues(declared.computed, line, editable)
  Object.assign(line, change)
  await nextTick()
  expect(line.money).toBe(money)
})

test('an invalid number in a live line is refused', () => {
  const fields = { wage: { title: '工资', kind: 'inputNumber' } } as const
  const declared = {
    title: '工资明细',
    columns: { 姓名: 'name' },
    add: [],
    live: true,
    editor: { fields },
  } as const
  const told = (wage: string) => findMistake({ item: declared }, { item: [{ name: '何春燕', wage }] })?.msg
  expect(['1e5', '-3', '10.555', '10.5', ''].map(told)).toEqual([
    '工资明细第1行（何春燕）工资：请输入正确的数字',
    '工资明细第1行（何春燕）工资：不能小于0',
    '工资明细第1行（何春燕）工资：最多两位小数',
    undefined,
    undefined,
  ])
})
