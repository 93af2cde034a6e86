import { expect, test } from 'vitest'
import { parseAnswer, rawOf } from './answers'

const read = (data: unknown) => parseAnswer(JSON.stringify({ code: '200', msg: '', data }))

test.each([
  ['codes', 'approve_status', [99, '99'], 99],
  ['flags that are on', 'is_edit', [true, 1, '1'], 1],
  ['flags that are off', 'is_edit', [false, 0, '0'], 0],
  ['yuan', 'pay_money', [12.5, '12.5', '12.50'], '12.50'],
  ['names', 'username', [13800010005, '13800010005'], '13800010005'],
  ['phone numbers', 'phone', [13800010005, '13800010005'], '13800010005'],
  ['no signature', 'approve_sign', [0, '0', null], ''],
  ['lists without an entry', 'item', [null, '', {}, []], []],
  ['the progress of tasks', 'progress', [40, { progress: 40 }], 40],
  ['leaves of a tree', 'children', [null, undefined], undefined],
  ['fields without settings', 'props', [null, undefined], undefined],
  ['lists with keys', 'item', [[{ id: 7 }], { 3: { id: 7 } }], [{ id: 7 }]],
  ['days', 'pay_time', ['2026-05-01', '2026-05-01 00:00', '2026-05-01 00:00:00'], '2026-05-01'],
  ['no record', 'project_id', [null, '', 0, '0'], ''],
  ['no day', 'pay_time', [null, '', '0000-00-00', '0000-00-00 00:00:00'], ''],
  ['no answer', '', [null, {}, []], []],
])('one form for %s', (_, name, forms, one) => {
  for (const form of forms) {
    const { code, data } = read(name ? { [name]: form } : form)
    expect(code).toBe(200)
    expect(name ? data[name] : data).toEqual(one)
  }
})

test('values that only look like a code, an amount or a date stay as they came', () => {
  const record = {
    id: 7,
    project_id: '12',
    enroll_money_id: 5,
    remark: '0',
    title: '1',
    username: 'true',
    phone: '13800010005',
    room_type: '007',
    year_audit_status: '正常',
    createtime: '2026-05-01 08:30:00',
    content: '2026-05-01 开会 00:00',
    money_list: { 1: '5.00', 2: '6.00' },
    price: '0.125',
  }
  expect(read(record).data).toEqual(record)
})

test('long ids keep all their digits, and texts are not changed', () => {
  const text =
    '{"code":200,"data":{"id":7300000000000000123,"ids":[ 7300000000000000124],"remark":"\\"a:7300000000000000125,"}}'
  expect(parseAnswer(text).data).toEqual({
    id: '7300000000000000123',
    ids: ['7300000000000000124'],
    remark: '"a:7300000000000000125,',
  })
})

test('rawOf restores converted fields, except lists, and keeps changes to all other fields', () => {
  const came = {
    approve_status: '99',
    item: { 1: { money: 5 }, 2: { money: 6 } },
    end_time: null,
    remark: '',
  }
  const { data } = read(came)
  const raw = { ...came, item: Object.values(came.item) }
  expect(rawOf(data)).toEqual(raw)
  data.remark = '新'
  expect(rawOf(data)).toEqual({ ...raw, remark: '新' })
  expect(rawOf(data.item[1])).toEqual({ money: 6 })
})
