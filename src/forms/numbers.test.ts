import { expect, it } from 'vitest'
import { numberMistake, readDigits, shownNumber, tidyNumber } from './numbers'

it.each([
  ['１２３４．５０', '1234.50'],
  ['12。5', '12.5'],
  ['\u202d1,500.00\u202c', '1500.00'],
  ['－７', '-7'],
  ['007.', '7'],
  ['-.5', '-0.5'],
  ['0.10', '0.10'],
])('reads %s as %s', (typed, number) => {
  const read = tidyNumber(readDigits(typed))
  expect(read).toBe(number)
  expect(numberMistake('变更数量', read, { signed: true })).toBeUndefined()
})

it.each(['0.1+0.2', '1,234', '-', '1e5', '12.5.1', '三百'])(
  'refuses %s and leaves it as it was typed',
  typed => {
    expect(tidyNumber(readDigits(typed))).toBe(typed)
    expect(numberMistake('数量', typed)).toBe('请输入正确的数字')
  },
)

it.each([
  ['申请金额(元)', '33.333', '最多两位小数'],
  ['申请金额(元)', '33.3300', undefined],
  ['合同金额', '0.001', '最多两位小数'],
  ['数量', '33.333', undefined],
  ['点工工价(元/工天)', '33.333', undefined],
  ['采购单价(元)', '2.345', undefined],
  ['账号', '6217000000001010000', undefined],
  ['申请金额(元)', '1000000000000', '金额过大'],
])('the mistake in %s with the value %s is %s', (label, value, mistake) => {
  expect(numberMistake(label, value)).toBe(mistake)
})

it('limits the decimals of an amount whose label doesn’t mention yuan', () => {
  expect(numberMistake('基本工资', '8000.555', { money: true })).toBe('最多两位小数')
})

it('refuses numbers below 0, unless the field is signed', () => {
  expect(numberMistake('合同金额(元)', '-0.01')).toBe('不能小于0')
  expect(numberMistake('变更金额(元)', '-0.01', { signed: true })).toBeUndefined()
})

it.each([
  ['还款金额(元)', '500.5', '500.50'],
  ['应收金额(元)', 50000, '50000.00'],
  ['应收金额(元)', '', ''],
  ['库存数量', '3', '3'],
])('shows %s %s as %s', (label, value, text) => {
  expect(shownNumber(label, value)).toBe(text)
})
