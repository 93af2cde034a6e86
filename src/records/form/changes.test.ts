import { expect, test } from 'vitest'
import { changedNames, isStored, withRaw, withStored } from './changes'

test('unchanged values are sent back as they came, and lists always as lists', () => {
  const shown = {
    status: '1',
    money: '5.00',
    project: '',
    file: '3,4',
    item: [
      { id: 1, money: '2.00' },
      { id: 2, money: '3.00', task: '', count: 5 },
    ],
  }
  const came = {
    status: true,
    money: 5,
    project: 0,
    file: null,
    item: [
      { id: 1, money: 2 },
      { id: 2, money: 3, task: 0, count: 5 },
    ],
  }
  const item = [
    { id: 1, money: '2.00' },
    { id: 2, money: '4.00', task: '', count: '5' },
    { money: '', task: '' },
  ]
  expect(withRaw({ ...shown, title: '甲' }, shown, came)).toEqual({ ...came, file: '3,4', title: '甲' })
  expect(withRaw({ ...shown, status: '0', item }, shown, came)).toMatchObject({
    status: '0',
    money: 5,
    item: [{ id: 1, money: 2 }, { id: 2, money: '4.00', task: 0, count: 5 }, item[2]],
  })
  const photos = [{ id: 1 }]
  expect(withRaw({ photos }, { photos }, { photos: JSON.stringify(photos) })).toEqual({ photos })
})

test('files with another URL are the same', () => {
  const file = (id: number, sign: string) => ({ id, fileurl: `https://files/${id}?sign=${sign}` })
  const record = (id: number, sign: string) => ({
    photos: [file(id, sign)],
    item: [{ list: [file(id, sign)] }],
  })
  expect(changedNames(record(1, 'a'), record(1, 'b'))).toEqual([])
  expect(changedNames(record(1, 'a'), record(2, 'a'))).toEqual(['photos', 'item'])
})

const photo = { id: 5, filename: '1.jpg', fileurl: 'https://files/5' }
test.each([
  ['an amount', '10', '10.00', true],
  ['another amount', '10', '10.50', false],
  ['a text', '甲', '乙', false],
  ['nothing', '', null, true],
  ['no record', 0, '', true],
  ['an emptied text', '', '乙', false],
  ['a new line', [{ name: '砂', money: '10' }], [{ id: 4, name: '砂', money: '10.00' }], true],
  ['a changed line', [{ id: 4, money: '10' }], [{ id: 4, money: '12.00' }], false],
  ['fewer lines', [{ id: 4 }], [{ id: 4 }, { id: 5 }], false],
  [
    'a new photo',
    [{ photos: [{ ...photo, name: '1.jpg', status: 'success' }] }],
    [{ photos: [photo] }],
    true,
  ],
  ['another photo', [{ photos: [photo] }], [{ photos: [{ ...photo, id: 6 }] }], false],
])('tells whether %s is stored', (_, sent, stored, isSame) => {
  expect(isStored(sent, stored)).toBe(isSame)
})

test('the changed values are sent, and all others as they are stored now', () => {
  const before = { id: 1, name: '模板', remark: '', status: 1 }
  const stored = { id: 1, name: '模板安装', remark: '旧' }
  expect(withStored({ ...before, name: '模板拆除' }, before, stored)).toEqual({
    id: 1,
    name: '模板拆除',
    remark: '旧',
    status: 1,
  })
})
