import { expect, test } from 'vitest'
import type { AnyLines } from '@/records/lines'
import transfer from './pages/material/allot'

const lines = transfer.family.form?.lines?.item as AnyLines | undefined

test.each([
  ['taken from the requisition', { residue_buy_count: 0, total_buy: 2 }, 0],
  ['the stock of the project if the requisition lacks it', { residue_buy_count: '', total_buy: '' }, 4],
  ['empty for materials without a requisition', { residue_buy_count: '' }, ''],
  ['the total stock if the server doesn’t send it', {}, 9],
])('the quantity still to be bought is %s', (_, told, open) => {
  const picked = { id: 1, material_id: 61, stock_count: 4, total_stock_count: 9, ...told }
  const line = lines?.add?.[0]?.row(picked, {})
  expect(line).toMatchObject({ stock_count: 9, before_brauch_count: open, later_brauch_count: open })
})
