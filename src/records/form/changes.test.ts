import { expect, test } from 'vitest'
import type { AnyRecord } from '../record'
import { changedNames, mergeLines, useShown, withRaw } from './changes'

const cement = { id: 1, name: '水泥', count: 5, price: 2, money: 10 }
const steel = { id: 2, name: '钢筋', count: 5 }
const sand = { id: 3, name: '砂', count: 5 }
const gravel = { id: 4, name: '碎石', count: 5 }
const own = { id: undefined, name: '木方' }

test.each([
  [
    'changed by the other',
    [cement, steel],
    [{ ...cement, count: 9 }, steel],
    [{ ...cement, count: 9 }, steel],
  ],
  [
    'changed by both',
    [{ ...cement, count: 7 }, steel],
    [{ ...cement, price: 9 }, steel],
    [{ ...cement, count: 7, price: 9, money: 63 }, steel],
  ],
  ['added by both', [cement, steel, own], [cement, steel, sand, gravel], [cement, steel, own, sand, gravel]],
  [
    'added by a save without an answer',
    [cement, { ...sand, id: undefined }],
    [cement, steel, sand],
    [cement, sand],
  ],
  ['removed by the other', [cement, { ...steel, count: 7 }], [], [{ ...steel, count: 7 }]],
  ['removed by the user', [steel], [{ ...cement, count: 9 }, steel], [steel]],
  ['without ids', [own], [{ ...own, name: '钢管' }], [own]],
])('lines %s', (_, mine, now, merged) => {
  const computed = { money: (line: typeof cement) => line.count * line.price }
  const declared = { computed, key: 'name' }
  expect(mergeLines(mine, [cement, steel], now, declared)).toEqual(merged)
})

test('a line that an unanswered save has stored is known by all that was entered, however the server writes it', () => {
  const typed: AnyRecord = { content: '打印费', the_money: '10', remark: '' }
  const stored = { ...typed, id: 4, the_money: '10.00' }
  const other = { ...typed, id: 5, the_money: '12.00' }
  const title = { title: '' }
  const editor = { fields: { content: title, the_money: title, remark: title } }
  expect(mergeLines([typed], [], [other, stored], { editor })).toEqual([stored, other])
})

test('what nobody has touched goes back as it came', () => {
  const shown = {
    status: '1',
    money: '5.00',
    project: '',
    file: '3,4',
    item: [
      { id: 1, money: '2.00' },
      { id: 2, money: '3.00' },
    ],
  }
  const came = {
    status: true,
    money: 5,
    project: 0,
    file: null,
    item: { 1: { id: 1, money: 2 }, 2: { id: 2, money: 3 } },
  }
  const item = [
    { id: 1, money: '2.00' },
    { id: 2, money: '4.00' },
  ]
  expect(withRaw({ ...shown, title: '甲' }, shown, came)).toEqual({ ...came, file: '3,4', title: '甲' })
  expect(withRaw({ ...shown, status: '0', item }, shown, came)).toMatchObject({
    status: '0',
    money: 5,
    item: [{ id: 1, money: 2 }, item[1]],
  })
})

test('files are the same wherever they lie, and those of a text go back as a list', () => {
  const file = (id: number, sign: string) => ({ id, fileurl: `https://files/${id}?sign=${sign}` })
  const record = (id: number, sign: string) => ({
    photos: [file(id, sign)],
    item: [{ list: [file(id, sign)] }],
  })
  expect(changedNames(record(1, 'a'), record(1, 'b'))).toEqual([])
  expect(changedNames(record(1, 'a'), record(2, 'a'))).toEqual(['photos', 'item'])
  const photos = [file(1, 'a')]
  expect(withRaw({ photos }, { photos }, { photos: JSON.stringify(photos) })).toEqual({ photos })
})

test('what is typed before all of a listed record has arrived goes out with the rest', async () => {
  const values = { id: 1, name: '模板安装', remark: '' }
  const { showListed, toSend } = useShown(values, async () => ({ id: 1, name: '模板', remark: '旧' }), {})
  showListed({ id: 1, name: '模板安装' })
  values.name = '模板拆除'
  expect(await toSend()).toEqual({ id: 1, name: '模板拆除', remark: '旧' })
})
