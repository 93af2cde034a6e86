import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import RecordForm from '@/records/form/RecordForm.vue'
import { openTrial } from '@/records/page.trial'
import type { AnyRecord } from '@/records/record'
import purchase from './pages/officeGoodsBuy'
import receipt from './pages/officeGoodsPut'

const glue = { id: 7, name: '胶水', unit: '瓶' }

test.each([
  [
    'buy_item',
    purchase,
    { ...glue, price: '2.50', sum: 4, price_total: '10.00', yet_buy_num: 0 },
    { goods_id: 7, price: '2.50', sum: 4, price_total: '10.00', remark: '' },
  ],
  [
    'put_item',
    receipt,
    { ...glue, put_price: '2.50', put_sum: '', put_total: '0.00' },
    { goods_id: 7, put_price: '2.50', put_sum: 0, put_total: '0.00', remark: '' },
  ],
])('%s is saved with the id of the goods as goods_id, not as id', async (table, { family }, line, sent) => {
  setActivePinia(createPinia())
  const saved: AnyRecord[] = []
  const serve = (path: string, body: AnyRecord) => {
    if (path.endsWith('get_from_set')) return { custom_set: [] }
    if (path.includes('/look/')) return { id: 3, version: 1, [table]: [line] }
    saved.push(body)
  }
  const page = openTrial(RecordForm, { family }, serve, { id: '3' })
  await vi.waitFor(() => expect(page.texts('td')).toContain('胶水'))
  await page.tap('提交')
  await vi.waitFor(() => expect(saved[0]?.[table]).toEqual([sent]))
  page.close()
})
