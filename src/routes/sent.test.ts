import { afterEach, expect, test, vi } from 'vitest'
import { startTrial } from '../../server/server.trial'
import { openRoute } from './openRoute.trial'

/*
 * The names of the fields that forms send about another record, such as its payment or the return of a car. Each form
 * is opened with a record of this repository's server and sent unchanged. Other servers store every field that they
 * get, so the names are listed here. `requests.test.ts` fills in forms and compares whole requests.
 */

// Disable the validation.
vi.mock('@/forms/pipeline', async original => ({
  ...(await original<object>()),
  buildRequiredRules: () => ({}),
}))
vi.mock('@/platform/messages', async original => ({ ...(await original<object>()), toast() {} }))

const trial = await startTrial()
const admin = await trial.as('admin')
const reach = globalThis.fetch
let close: (() => void) | undefined
afterEach(() => close?.())

const finance = 'workFinance/pages'
test.each([
  [
    `${finance}/billsPay/form`,
    'finance/bills_pay/add',
    'money the_pay_money firm_account pay_time remark attachment_id id finance_pay_id',
    'payId',
  ],
  [
    `${finance}/receivableReceipt/components/receive`,
    'finance/receivable_receipt/receive',
    'receipt_money funds_type receipt_time pay_type firm_account bills_type remark attachment_id deliver_man approve_status id',
  ],
  [
    `${finance}/salaryClearing/form`,
    'oawork/staff_salary/pay',
    'type pay_time funds_type pay_type firm_account pay_attachment_id id',
  ],
  [
    `${finance}/marginPay/playForm`,
    'finance/margin_give/pay',
    'funds_type firm_account pay_time remark attachment_id invoice_time outer_issuer finance_margin_id',
  ],
  [
    `${finance}/bidMoney/form`,
    'tender/bid_money/add',
    'tender_open_id clearing_time funds_type firm_account clearing_money pay_type remark attachment_id approve_status id',
    '',
  ],
  [
    `${finance}/invoiceOuter/components/issue`,
    'finance/outer_business/issue',
    'outer_issuer invoice_time issue_remark issue_attachment_id id',
  ],
  [
    `${finance}/invoiceOuter/components/cancel`,
    'finance/outer_business/cancel',
    'cancel_man cancel_time cancel_remark id',
  ],
  [
    `${finance}/invoiceOpen/components/register`,
    'finance/open_invoice/register',
    'principal invoice_time issue_attachment_id id invoice_item',
  ],
  [
    'workBenchOawork/pages/apply/components/applyReturn',
    'oawork/car_apply/return',
    'return_time return_remark approve_status id',
  ],
  [
    'workBenchOawork/pages/sealApply/components/register',
    'oawork/seal_apply/verify_seal',
    'id seal_file_list',
  ],
])('%s sends exactly the expected fields to %s', async (route, path, names, key = 'id') => {
  const [list] = /^\w+\/\w+/.exec(path) ?? []
  const { data } = await admin(`/${list}/list`, { search_field: { approve_status: 99 } })
  const id = String(data?.list[0]?.id ?? 1)
  const sent = vi.fn()
  close = await openRoute(route, key ? { [key]: id } : {}, admin.id, async (called, options) => {
    if (called === `/${path}`) {
      sent(JSON.parse(String(options.body)))
      return '{"code":200,"msg":""}'
    }
    const headers = { Token: admin.token, 'Content-Type': 'application/json' }
    return (await reach(trial.url + called, { ...options, headers, signal: null })).text()
  })
  const button = [...document.querySelectorAll('button')].findLast(({ textContent }) =>
    /^(提交|保存|保存草稿)$/.test(textContent.trim()),
  )
  button?.click()
  await vi.waitFor(() => expect(sent).toHaveBeenCalledOnce())
  // Only servers that count versions get one.
  const { version: _, ...body } = sent.mock.calls[0]?.[0] ?? {}
  expect(Object.keys(body).toSorted()).toEqual(names.split(' ').toSorted())
})
