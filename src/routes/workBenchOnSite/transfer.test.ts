import { expect, test } from 'vitest'
import type { AnyLines } from '@/records/lines'
import transfer from './pages/material/allot'

const lines = transfer.family.form?.lines?.item as AnyLines | undefined

test.each([
  ['as the requisition tells', { residue_buy_count: 0, total_buy: 2 }, 0],
  ['as much as the project has where it does not', { residue_buy_count: '', total_buy: '' }, 4],
  ['unknown of what no requisition asks for', { residue_buy_count: '' }, ''],
  ['the stock where no server speaks of it', {}, 9],
])('what is still to be bought is %s', (_, told, open) => {
  const picked = { id: 1, material_id: 61, stock_count: 4, total_stock_count: 9, ...told }
  const line = lines?.add?.[0]?.row(picked, {})
  expect(line).toMatchObject({ stock_count: 9, before_brauch_count: open, later_brauch_count: open })
})
