// @vitest-environment node
import { expect, test } from 'vitest'
import type { Data } from '../define'
import { startTrial } from '../server.trial'

const trial = await startTrial({ seeds: ['outer_business', 'receive_invoice'] })
const admin = await trial.as('admin')

const list = async (path: string, search_field: object = {}): Promise<Data[]> =>
  (await admin(`${path}/list`, { page: 1, page_size: 50, search_field })).data.list

test('a certificate for business in another tax district is issued once, and then written off once', async () => {
  const outer = '/finance/outer_business'
  const [{ id } = {}] = await list(outer, { status: 0, approve_status: 99 })
  const builder = await trial.as('13800010012')
  expect(await builder(`${outer}/issue`, { id })).toMatchObject({ code: 0, msg: '没有操作权限' })
  const steps = []
  for (const step of ['cancel', 'issue', 'issue', 'cancel', 'cancel'])
    steps.push((await admin(`${outer}/${step}`, { id, cancel_man: 0, invoice_time: '2026-05-01' })).code)
  expect(steps).toEqual([0, 200, 0, 200, 0])
  const { data } = await admin(`${outer}/look/${id}`)
  expect(data).toMatchObject({ status: 2, cancel_man: admin.id, invoice_time: '2026-05-01' })
})

test('received invoices can’t exceed the contract, even if two are in approval at the same time', async () => {
  const contracts = await list('/project/procurement/contract')
  const { id, project_id } = contracts.find(({ contract_name }) => contract_name === '塔吊租赁合同') ?? {}
  const receive = (...totals: string[]) =>
    admin('/finance/receive_invoice/add', {
      project_id,
      contract_id: id,
      // The server ignores the sum that the form sends.
      invoice_money: '1.00',
      invoice_time: '2026-05-01',
      invoice_item: totals.map(total_money => ({ total_money, tax_money: '0.10' })),
      approve_status: 1,
    })
  const tooMuch = { code: 0, msg: '收票金额不能大于未开票金额' }
  // The contract is worth 960000.00, and invoices for 192000.00 have been received.
  expect(await receive('700000', '68000.01')).toMatchObject(tooMuch)
  const waiting = [await receive('700000', '68000'), await receive('0.01')].map(({ data }) => data.id)
  const approve = async (who: string, process_id: number) =>
    (await trial.as(who))('/system/process/approve', {
      type: 'receive_invoice',
      process_id,
      approve_status: 99,
    })
  for (const invoice of waiting) await approve('manager', invoice)
  expect(await approve('director', waiting[0])).toMatchObject({ code: 200 })
  expect(await approve('director', waiting[1])).toMatchObject(tooMuch)

  const look = async (invoice: number) => (await admin(`/finance/receive_invoice/look/${invoice}`)).data
  expect(await look(waiting[0])).toMatchObject({ invoice_money: '768000.00', invoice_tax_money: '0.20' })
  // An approved invoice keeps the figures of its approval. One that is still in approval shows the current figures.
  expect(await look(waiting[0])).toMatchObject({ open_invoice_money: '192000.00' })
  expect(await look(waiting[1])).toMatchObject({
    ...{ approve_status: 1, contract_money: '960000.00', open_invoice_money: '960000.00' },
  })
})

test('the amount of a contract can’t be below 0, not even after supplements', async () => {
  const path = '/project/procurement/contract'
  const [contract = {}] = (await list(path)).filter(({ contract_name }) => contract_name === '塔吊租赁合同')
  const negative = { ...contract, contract_money: -1, approve_status: 1 }
  expect((await admin(`${path}/add`, negative)).msg).toBe('合同金额不能小于0')
  const lower = (alter_money: number) =>
    admin(`${path}/alter/add`, {
      ...{ procurement_contract_id: contract.id, alter_contract_name: '减少台数', alter_money },
      approve_status: 1,
    })
  expect((await lower(-960_000.01)).msg).toBe('合同金额只有960000.00元，不能减少更多')
  const [one, two] = [await lower(-500_000), await lower(-500_000)]
  const approve = async ({ data }: Data) => (await trial.approve('procurement_contract_alter', data.id)).msg
  expect([await approve(one), await approve(two)]).toEqual([
    '操作成功',
    '合同金额只有460000.00元，不能减少更多',
  ])
})
