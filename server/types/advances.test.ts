// @vitest-environment node
import { expect, test } from 'vitest'
import { type Data, day } from '../define'
import { startTrial } from '../server.trial'

const trial = await startTrial()
const accountant = await trial.as('13800010006')

const first = async (path: string, search_field: Data = {}): Promise<Data> =>
  (await accountant(`/finance/${path}/list`, { search_field })).data.list[0]
const look = async (path: string, { id }: Data): Promise<Data> =>
  (await accountant(`/finance/${path}/look/${id}`)).data
const add = async (path: string, record: Data): Promise<Data> =>
  (await accountant(`/finance/${path}/add`, { approve_status: 1, ...record })).data
const approve = async (type: string, { id }: Data) => (await trial.approve(type, id)).msg

const account = await first('account', { name: '集团基本户' })
const advance = await first('imprest_apply', { use_content: '云溪区第二实验小学_8000' })
const income = async () => Number((await look('account', account)).income)

const claim = (spent: number, deduction_money: number) => ({
  source_bills_type: 7,
  source_bills_id: advance.id,
  deduction_money,
  reimburse_list: [{ content: '材料运费', the_money: spent, happen_time: day() }],
})
const repayment = (refund_money: number) => ({
  imprest_id: advance.id,
  refund_money,
  firm_account: account.id,
})

test('claims and repayments together settle no more of an advance than was paid', async () => {
  expect(advance).toMatchObject({ paid_money: '5000.00', pay_status: 1, refund_status: 0 })
  const claims = [
    await add('project_reimburse_pay', claim(3500, 3000)),
    await add('project_reimburse_pay', claim(3000, 3000)),
  ]
  const repaid = await add('imprest_refund', repayment(1500))
  const open = await add('imprest_refund', repayment(1000))
  expect(await approve('project_reimburse_pay', claims[0] as Data)).toBe('操作成功')
  expect(await approve('project_reimburse_pay', claims[1] as Data)).toMatch('剩余待还金额2000.00元')
  expect(await approve('imprest_refund', repaid)).toBe('操作成功')
  expect(await approve('imprest_refund', open)).toMatch('剩余待还金额500.00元')

  expect(await look('project_reimburse_pay', claims[0] as Data)).toMatchObject({
    ...{ reimburse_money: '3500.00', pay_money: '500.00', money: '500.00', pay_status: 0 },
  })
  expect(await look('imprest_apply', advance)).toMatchObject({
    ...{ deduction_money: '3000.00', redund_money: '1500.00', refund_status: 1 },
  })
})

test('a payment is made once, even if it is sent twice or by two users', async () => {
  const payment = { imprest_id: advance.id, money: '3000.00', the_pay_money: 1000, firm_account: account.id }
  const pay = () => accountant('/finance/imprest_apply/pay_add', { ...payment, pay_time: day() })
  const answers = await Promise.all([pay(), pay()])
  expect(answers.map(({ msg }) => msg).sort()).toEqual([
    '操作成功',
    '未支付金额已变为2000.00元，请查看支付记录后再支付',
  ])
})

test('a payment can’t be reduced or deleted once it has been settled', async () => {
  const { list } = (await accountant('/finance/imprest_apply/pay_list/list', { imprest_id: advance.id })).data
  const payment = list.find(({ the_pay_money }: Data) => Number(the_pay_money) === 5000)
  const msg = '支付总额不能小于已还款和已抵用的金额'
  expect(
    await accountant('/finance/imprest_apply/pay_edit', { ...payment, the_pay_money: 100 }),
  ).toMatchObject({
    msg,
  })
  const admin = await trial.as('admin')
  expect(await admin('/finance/imprest_apply/pay_del', { ids: payment.id })).toMatchObject({ msg })
  expect(await accountant('/finance/imprest_apply/pay_edit', payment)).toMatchObject({ code: 200 })
})

test('a repayment is confirmed once, by users with the right to do so', async () => {
  const { id } = await first('imprest_refund', { imprest_id: advance.id, approve_status: 99 })
  const waiting = await first('imprest_refund', { imprest_id: advance.id, approve_status: 1 })
  const confirm = (call = accountant, more: Data = {}) =>
    call('/finance/imprest_refund/reach', { id, reach_time: day(), ...more })
  const before = await income()
  expect((await confirm(await trial.as('13800010012'))).msg).toBe('没有操作权限')
  expect((await confirm(accountant, { id: waiting.id })).msg).toBe('审批通过后才能确认到账')
  const answers = await Promise.all([confirm(), confirm()])
  expect(answers.map(({ msg }) => msg).sort()).toEqual(['操作成功', '该还款已确认到账'])
  expect((await income()) - before).toBeCloseTo(1500)
  expect(await first('account/trade', { firm_account: account.id, trade_type: '1' })).toMatchObject({
    ...{ trade_money: '1500.00', creator_name: '赵丽娟', marking: 'imprest_refund', bills_id: id },
  })
  expect(await look('imprest_apply', advance)).toMatchObject({
    redund_money: '1500.00',
    paid_money: '6000.00',
  })
})

test('an expected amount becomes one receipt when it arrives', async () => {
  const { id, project_id } = await first('receivable_receipt', { approve_status: 99 })
  const receive = (more: Data = {}) =>
    accountant('/finance/receivable_receipt/receive', {
      ...{ id, receipt_time: day(), firm_account: account.id, bills_type: '1', ...more },
    })
  const waiting = await first('receivable_receipt', { approve_status: 1 })
  expect((await receive({ id: waiting.id })).msg).toBe('没有关联项目，请转为日常收款')
  expect((await receive({ id: waiting.id, bills_type: '2' })).msg, 'before the approval').toBe('操作成功')
  const before = await income()
  expect((await receive({ firm_account: '' })).msg).toBe('请选择到账账户')
  expect((await receive()).msg).toBe('操作成功')
  expect((await receive({ bills_type: '2' })).msg).toBe('该笔应收已确认到账')
  expect((await income()) - before).toBeCloseTo(6200000)
  expect(await first('project_receipt', { project_id })).toMatchObject({
    ...{ receipt_money: '6200000.00', receipt_time: day(), approve_status: 99 },
    contract_name: '临江新城三期安置房施工总承包合同',
  })

  const edit = async (record: Data) => (await accountant('/finance/receivable_receipt/edit', record)).msg
  const draft = (
    await accountant('/finance/receivable_receipt/add', { rec_type: 1, project_id, receipt_money: 0 })
  ).data
  expect((await receive(draft)).msg).toBe('请先填写应收金额')
  expect(await edit({ ...draft, receipt_money: 100 })).toBe('操作成功')
  expect((await receive(draft)).msg).toBe('操作成功')
  expect(await edit({ ...draft, receipt_money: 900 })).toBe('该笔应收已确认到账，金额和日期不能再修改')
})
