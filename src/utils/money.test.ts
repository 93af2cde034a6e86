import { expect, test } from 'vitest'
import { capped, difference, exact, price, product, quotient, splitInvoiceTax, sum, yuan } from './money'

test.each([
  [sum('0.1', 0.2), '0.30'],
  [sum(), '0.00'],
  [sum('10.004', '10.004'), '20.01'],
  [sum('12', '', null, undefined, 'abc', Number.NaN), '12.00'],
  [sum(100.005, 13), '113.01'],
  [difference('1000.10', '200.20'), '799.90'],
  [difference('', 5, '2.5'), '-7.50'],
  [difference('1.001', '1.002'), '0.00'],
  [product(3, '33.333'), '100.00'],
  [product(4, 2.345), '9.38'],
  [product('1.005', 1), '1.01'],
  [quotient(300, 10), '30.00'],
  [quotient(3, ''), '0.00'],
  [exact.sum('12.50', 0), '12.5'],
  [exact.difference('1000.00', '400.00'), '600'],
  [exact.product(0.1, 3), '0.3'],
  [exact.product('0.125', 0.01), '0.00125'],
  [price(12), '12.00'],
  [price('2.345'), '2.345'],
])('amounts: %s', (result, text) => {
  expect(result).toBe(text)
})

test.each([
  ['900', '1000.00', '900'],
  ['1000', '900.00', '900.00'],
  ['5', '', 0],
  ['5', '-30.00', '0.00'],
  ['', '-30.00', ''],
  ['', '900.00', ''],
])('%o capped at %o', (amount, cap, result) => {
  expect(capped(amount, cap)).toBe(result)
})

test.each([
  ['12.50', '12.50元'],
  [0, '0.00元'],
  ['27000000', '27000000.00元'],
  [-800000.555, '-800000.56元'],
  ['面议', '面议元'],
  ['', ''],
  [null, ''],
])('shows %o as "%s"', (amount, text) => {
  expect(yuan(amount)).toBe(text)
})

test.each([
  [113, '13', 13, 100],
  ['113', '13%', 13, 100],
  ['10.00', 3, 0.29, 9.71],
  ['99.999', 0, 0, 100],
  ['', '', 0, 0],
])('splits %o at %o %%', (total, rate, tax_money, money) => {
  expect(splitInvoiceTax(total, rate)).toEqual({ tax_money, money })
})
