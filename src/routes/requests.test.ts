import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type Component, nextTick } from 'vue'
import type { Answers, Picked } from '@/platform/pageAnswers'
import { makeContext, type Page, topPage } from '@/platform/pages'
import { openTrial } from '@/records/page.trial'
import { useUserStore } from '@/store/user'
import { findPage } from './index'

/*
 * Fills in forms and compares the whole request, for the cases where a mistake would hurt most: money, stock and
 * decisions. `sent.test.ts` covers more calls, but only the names of their fields. Other business servers store every
 * field that they get, so each request must have exactly the expected ones. The answers here are like theirs: without
 * versions, and with new signatures in the URLs of files each time.
 */

vi.mock('@/platform/messages', async original => ({ ...(await original<object>()), toast() {} }))

let page: ReturnType<typeof openTrial> | undefined
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-15T10:00:00') })
  setActivePinia(createPinia())
  useUserStore().userInfo = { id: 3, username: '李晓峰', firm_id: 1 } as never
})
afterEach(() => {
  page?.close()
  vi.useRealTimers()
})

/** Waits for an element with this label, or whose text starts with it. Returns the last one, which is on top. */
const find = (text: string, places = 'label, button, td, [role=tab], .van-field') =>
  vi.waitFor(
    () =>
      [...document.querySelectorAll<HTMLElement>(places)].findLast(
        element =>
          (element.ariaLabel === text || element.textContent?.trim().startsWith(text)) &&
          !element.closest('[style*="display: none"], [class*="-leave-"]'),
      ) ?? Promise.reject(new Error(`Nothing is labelled "${text}"`)),
    { interval: 5 },
  )
async function tap(text: string, places?: string) {
  const place = await find(text, places)
  place.click()
  await nextTick()
}
async function type(label: string, text: string) {
  const field = await find(label, '.van-field:has(input, textarea)')
  const input = field.querySelector('input, textarea') as HTMLInputElement
  input.value = text
  input.dispatchEvent(new Event('input'))
  await nextTick()
}
/** Opens a picker and chooses these records there. */
async function pick(text: string, ...records: Picked[]) {
  const before = topPage.value
  await tap(text)
  const picker = await vi.waitFor(() => {
    expect(topPage.value).not.toBe(before)
    return topPage.value as Page
  })
  const [event] = Object.keys(picker.hears) as (keyof Answers)[]
  makeContext(picker).context.answer(event as 'choose-project', records)
  await nextTick()
}
async function chooseToday(label: string) {
  await tap(label)
  await tap('确认', '.van-picker__confirm')
}
/** Chooses a range of days of this month. */
async function chooseDays(label: string, ...dates: number[]) {
  await tap(label)
  const confirm = await find('确认', '.van-calendar__confirm')
  for (const date of dates) {
    document.querySelectorAll<HTMLElement>('.van-calendar__day')[date - 1]?.click()
    await nextTick()
  }
  confirm.click()
}

/** The server's settings of a form: the name, the title and the kind of each field. */
const form = (...fields: [name: string, title: string, kind: string, options?: object[]][]) => ({
  '/system/form_setting/get_from_set': {
    custom_set: [...fields, ['attachment_id', '附件', 'CustomFileUpload'] as const].map(
      ([name, title, _fc_drag_tag, options = []]) => ({
        ...{ id: 1, type: 'input', name, title, _fc_drag_tag, value: '', required: 0, can_deleted: 0 },
        props: JSON.stringify({ isSlot: name === _fc_drag_tag }),
        options: JSON.stringify(options),
      }),
    ),
  },
})

let signed = 0
const file = (id: number) => ({
  id,
  filename: `${id}.jpg`,
  fileurl: `https://files.example/${id}?signed=${++signed}`,
})
/** A file whose address doesn't matter. */
const sameFile = (id: number) => ({ ...file(id), fileurl: expect.any(String) })

const city = { id: 21, project_name: '临江新城' }
const transfer = { id: 3, name: '转账' }
const inspection = () => ({
  ...{ id: 50, project_id: 21, project_name: '临江新城', inspect_name: '三月巡检', inspect_type: 1 },
  ...{ inspect_man: 9, inspect_man_name: '赵强', inspect_status: 2, approve_status: 99 },
  attachment_list: [file(91)],
  item: [
    {
      ...{ id: 501, check_name: '护栏', remark: '松动', inspect_result: 0 },
      ...{ attachment_id: 92, attachment_list: [file(92)] },
    },
    {
      ...{ id: 502, check_name: '通道', remark: '', inspect_result: 1 },
      ...{ attachment_id: '', attachment_list: [] },
    },
  ],
})
const railing = {
  ...{ id: 501, check_name: '护栏', remark: '松动', inspect_result: 0 },
  ...{ attachment_id: 92, attachment_list: [sameFile(92)] },
}
const worker = {
  id_number: '',
  type_name: '瓦工',
  team_name: '一班',
  bank_number: '',
  bank_name: '',
  remark: '',
}

interface Sent {
  route: string
  query?: Record<string, string>
  /** What the server says, by the path of the call. */
  answers?: Record<string, unknown>
  does: () => Promise<unknown>
  call: string
  body: object
}
const cases: Record<string, Sent> = {
  'a purchase of office goods': {
    route: 'workBenchOawork/pages/officeGoodsBuy/form',
    answers: form(['buy_title', '采购主题', 'input'], ['arrive_time', '期望到货时间', 'datePicker']),
    async does() {
      await type('采购主题', '三月文具')
      await chooseToday('期望到货时间')
      await pick(
        '从物品库中选择',
        { id: 7, name: '胶水', brand: '得力', unit: '瓶', price: '2.50', remark: '', stock_num: 3 },
        { id: 8, name: '剪刀', brand: '', unit: '把', price: '', remark: '左手' },
      )
      await tap('胶水')
      await type('数量', '4')
      await tap('确认')
      await tap('提交')
    },
    call: '/oawork/goods_buy/add',
    body: {
      ...{ id: '', approve_status: 0, buy_title: '三月文具', arrive_time: '2026-03-15', attachment_id: '' },
      buy_price: '10.00',
      buy_item: [
        { goods_id: 7, price: '2.50', sum: '4', price_total: '10.00', remark: '' },
        { goods_id: 8, price: 0, sum: 0, price_total: '0.00', remark: '左手' },
      ],
    },
  },

  'a search for the lines of a purchase': {
    route: 'subPages/pages/goodsComponents/officeGoodsBuyListCom',
    query: { buyId: '13', type: 'checkbox' },
    does: () => find('确定'),
    call: '/oawork/goods_buy/item',
    body: { id: '13', buy_status: 1 },
  },

  'a receipt of goods that is changed to another purchase': {
    route: 'workBenchOawork/pages/officeGoodsPut/form',
    query: { id: '30' },
    answers: {
      ...form(
        ['source_bills_type', '来源', 'radio', [{ label: '采购申请', value: 1 }]],
        ['source_bills_id', '关联采购', 'source_bills_id'],
        ['put_time', '入库日期', 'datePicker'],
      ),
      '/oawork/goods_put/look/30': {
        ...{ id: 30, source_bills_type: 1, source_bills_id: 12, source_bills_title: '二月文具' },
        ...{ put_time: '2026-03-14', put_money: '10.00', approve_status: 0, attachment_list: [file(91)] },
        put_item: [{ goods_id: 7, name: '胶水', unit: '瓶', put_price: '2.50', put_sum: 4, remark: '' }],
      },
    },
    async does() {
      await pick('关联采购', { id: 13, buy_title: '三月文具', supplier: 5, supplier_phone: '13800000000' })
      await pick(
        '采购主题中选择',
        { id: 7, name: '胶水', unit: '瓶', price: '2.50', sum: 4 },
        { id: 8, name: '剪刀', unit: '把', price: '6.00', sum: 2 },
      )
      await tap('提交')
    },
    call: '/oawork/goods_put/edit',
    body: {
      ...{ id: '30', approve_status: 0, source_bills_type: 1, source_bills_id: '13', attachment_id: '91' },
      ...{ supplier: 5, supplier_phone: '13800000000', put_time: '2026-03-14', put_money: '16.00' },
      put_item: [
        { goods_id: 7, put_price: '2.50', put_sum: 4, put_total: '10.00', remark: '' },
        { goods_id: 8, put_price: '6.00', put_sum: 1, put_total: '6.00', remark: '' },
      ],
    },
  },

  'a transfer between projects': {
    route: 'workBenchOnSite/pages/material/allot/form',
    answers: form(
      ['allot_theme', '调拨主题', 'input'],
      ['out_project_id', '调出项目', 'out_project_id'],
      ['put_project_id', '调入项目', 'put_project_id'],
      ['brauch_id', '需用申请', 'brauch_id'],
      ['allot_time', '调拨日期', 'datePicker'],
      ['total_allot_money', '总金额', 'disabledInput'],
      ['is_out', '是否出库', 'radio'],
      ['out_man', '出库人', 'userNameSelect'],
      ['receive_man', '领料人', 'userNameSelect'],
    ),
    async does() {
      await type('调拨主题', '余料')
      await pick('调出项目', city)
      await pick('调入项目', { id: 22, project_name: '云溪小学' })
      await chooseToday('调拨日期')
      await pick('项目基础库', {
        ...{ id: 601, material_id: 61, name: '水泥', type_name: '主材', brand: '海螺', number: 'SN-1' },
        ...{ spec: 'P.O 42.5', unit: '吨', stock_count: '12.5', total_stock_count: '12.5' },
      })
      await tap('水泥')
      await type('调拨数量', '3')
      await type('调拨单价', '2.5')
      await tap('确认')
      await tap('提交')
    },
    call: '/project/material/allot/add',
    body: {
      ...{ id: '', approve_status: 0, allot_theme: '余料', allot_time: '2026-03-15', attachment_id: '' },
      ...{ out_project_id: '21', put_project_id: '22', brauch_id: '', total_allot_money: '7.50' },
      ...{ is_out: '0', out_man: 0, receive_man: 0 },
      item: [
        {
          ...{ material_id: 61, name: '水泥', type_name: '主材', brand: '海螺', number: 'SN-1' },
          ...{ spec: 'P.O 42.5', unit: '吨', stock_count: '12.5', remark: '' },
          ...{ before_brauch_count: '12.5', later_brauch_count: '9.50' },
          ...{ allot_count: '3', allot_price: '2.5', allot_money: '7.50' },
        },
      ],
    },
  },

  'a run without a start date': {
    route: 'workBenchOnSite/pages/lease/inout/look',
    query: { id: '80' },
    answers: {
      '/project/lease/in_out/look/80': {
        ...{ id: 80, device_name: '塔吊', status: 1 },
        run_list: [
          { id: 801, filling_time: '2026-03-10', start_time: '', end_time: '2026-03-09', run_num: 4 },
        ],
      },
    },
    async does() {
      await tap('修改')
      await type('运行量', '5')
      await tap('确认')
    },
    call: '/project/lease/in_out/run_edit',
    body: {
      ...{ id: 801, filling_time: '2026-03-10', start_time: '', end_time: '2026-03-09' },
      ...{ run_num: '5', remark: '' },
    },
  },

  'a payment of wages': {
    route: 'workBenchLabourservice/pages/payment/pay_form',
    query: { payment_id: '40' },
    answers: {
      '/labourservice/payment/look/40': {
        ...{ id: 40, payment_theme: '三月工资', approve_status: 99, paid_status: 0, attachment_list: [] },
        ...{ total_wage_money: '800.25', lead_money: '100.00', apply_money: '900.25', pay_item: [] },
        item: [
          {
            ...{ id: 401, roster_id: 4, worker_name: '王建国', ...worker },
            ...{ total_wage: '300.00', paid_money: '0.00', residue_wage: '300.00', apply_wage: '300.00' },
          },
          {
            ...{ id: 402, roster_id: 5, worker_name: '赵强', ...worker },
            ...{ total_wage: '500.25', paid_money: '0.00', residue_wage: '500.25', apply_wage: '500.25' },
          },
        ],
      },
    },
    async does() {
      await pick('款项类型', { id: 2, name: '工资' })
      await pick('支付方式', transfer)
      await pick('支付账户', { id: 6, name: '基本户' })
      await chooseToday('支付日期')
      await type('本次带班', '100')
      await tap('王建国')
      await type('本次支付金额', '300')
      await tap('确认')
      await tap('提交')
    },
    call: '/labourservice/payment/pay/add',
    body: {
      ...{ id: '', payment_id: '40', approve_status: 0, pay_btype: '0', funds_type: '2', pay_type: '3' },
      ...{ firm_account: '6', pay_time: '2026-03-15', attachment_id: '' },
      ...{ pay_wage_money: '300.00', pay_lead_money: '100', pay_money: '400.00' },
      item: [
        {
          ...{ id: 401, roster_id: 4, worker_name: '王建国', ...worker, this_paid_money: '300' },
          ...{ total_wage: '300.00', paid_money: '0.00', residue_wage: '300.00', apply_wage: '300.00' },
        },
        {
          ...{ id: 402, roster_id: 5, worker_name: '赵强', ...worker, this_paid_money: 0 },
          ...{ total_wage: '500.25', paid_money: '0.00', residue_wage: '500.25', apply_wage: '500.25' },
        },
      ],
    },
  },

  'a corrected payment': {
    route: 'workFinance/pages/billsPay/form',
    query: { id: '70', payId: '7', navTitle: '', money: '500.00' },
    answers: {
      '/finance/bills_pay/look/70': {
        ...{ id: 70, title: '付款', finance_pay_id: 7, pay_money: '1000.00', paid_money: '700.00' },
        ...{ the_pay_money: '200.00', firm_account: 6, firm_account_name: '基本户', pay_time: '2026-03-01' },
        ...{ remark: '', attachment_id: '91', attachment_list: [file(91)], approve_status: 99 },
      },
    },
    async does() {
      await type('本次支付金额', '350.5')
      await tap('提交')
    },
    call: '/finance/bills_pay/edit',
    body: {
      ...{ id: '70', finance_pay_id: '7', money: '500.00', the_pay_money: '350.5', firm_account: 6 },
      ...{ pay_time: '2026-03-01', remark: '', attachment_id: '91' },
    },
  },

  'a claim for expenses': {
    route: 'workFinance/pages/firmReimbursePay/form',
    answers: form(
      ['payer_unit', '报销人', 'userNameSelect'],
      ['pay_money', '报销金额(元)', 'disabledInput'],
      ['funds_type', '款项类型', 'funds_type'],
      ['pay_type', '支付方式', 'pay_type'],
    ),
    async does() {
      await pick('款项类型', { id: 2, name: '差旅' })
      await pick('支付方式', transfer)
      await tap('添加一行')
      await type('报销内容', '车票')
      await type('金额', '125.5')
      await chooseToday('发生日期')
      await tap('确认')
      await tap('提交')
    },
    call: '/finance/firm_reimburse_pay/add',
    body: {
      ...{ id: '', approve_status: 0, title: '李晓峰_125.50_李晓峰', payer_unit: '3', pay_money: '125.50' },
      ...{ funds_type: '2', pay_type: '3', attachment_id: '' },
      reimburse_list: [
        { content: '车票', the_money: '125.5', moeny_desc: '', happen_time: '2026-03-15', remark: '' },
      ],
    },
  },

  'a claim against an advance that the user may not read': {
    route: 'workFinance/pages/projectReimbursePay/form',
    query: { id: '71' },
    answers: {
      ...form(
        ['payer_unit', '报销人', 'userNameSelect'],
        ['source_bills_type', '关联源单', 'radio', [{ label: '备用金', value: 7 }]],
        ['source_bills_id', '关联备用金', 'source_bills_id'],
        ['deduction_money', '本次抵用金额(元)', 'deduction_money'],
        ['reimburse_money', '报销总金额(元)', 'disabledInput'],
        ['pay_money', '应付金额(元)', 'disabledInput'],
      ),
      '/finance/project_reimburse_pay/look/71': {
        ...{ id: 71, payer_unit: 3, payer_unit_name: '李晓峰', approve_status: 0, attachment_list: [] },
        ...{ source_bills_type: 7, source_bills_id: 8, source_bills_name: '备用金', reimburse_list: [] },
        ...{ reimburse_money: '500.00', deduction_money: '300.00', pay_money: '200.00', paid_money: '0.00' },
      },
      get '/finance/imprest_apply/look/8'() {
        throw '没有查看权限'
      },
    },
    does: () => tap('提交'),
    call: '/finance/project_reimburse_pay/edit',
    body: {
      ...{ id: '71', approve_status: 0, title: '李晓峰_200.00_李晓峰', payer_unit: 3, attachment_id: '' },
      ...{ source_bills_type: 7, source_bills_id: 8, money: '300.00', deduction_money: '300.00' },
      ...{ reimburse_money: '500.00', pay_money: '200.00', reimburse_list: [] },
    },
  },

  'a claim that needs no approval and has already reduced its advance': {
    route: 'workFinance/pages/projectReimbursePay/form',
    query: { id: '71' },
    answers: {
      ...form(
        ['source_bills_type', '关联源单', 'radio', [{ label: '备用金', value: 7 }]],
        ['deduction_money', '本次抵用金额(元)', 'deduction_money'],
        ['reimburse_money', '报销总金额(元)', 'disabledInput'],
        ['pay_money', '应付金额(元)', 'disabledInput'],
      ),
      '/finance/project_reimburse_pay/look/71': {
        ...{ id: 71, approve_status: -99, attachment_list: [], source_bills_type: 7, source_bills_id: 8 },
        ...{ reimburse_money: '3500.00', deduction_money: '3500.00', pay_money: '0.00', reimburse_list: [] },
      },
      '/finance/imprest_apply/look/8': {
        ...{ id: 8, paid_money: '6000.00', deduction_money: '3500.00', redund_money: '1900.00' },
      },
    },
    does: () => tap('提交'),
    call: '/finance/project_reimburse_pay/edit',
    body: {
      ...{ id: '71', approve_status: 0, title: '0.00_李晓峰', attachment_id: '', source_bills_type: 7 },
      ...{ money: '4100.00', deduction_money: '3500.00', reimburse_money: '3500.00', pay_money: '0.00' },
      reimburse_list: [],
    },
  },

  'a top-level task in the plan of another project': {
    route: 'workBenchProgress/pages/progressTotal/detail-form-approve',
    answers: {
      '/project/progress/total/list': { list: [{ id: 40 }], total: 1 },
      '/project/progress/son/list': [{ id: 41, task_name: '主体结构' }],
    },
    async does() {
      await pick('项目名称', { id: 20, project_name: '滨河路' })
      await pick('项目名称', city)
      await type('任务名称', '装修')
      await tap('上级任务')
      await tap('主体结构', '.van-cascader__option')
      await tap('确认', '[role=dialog] button')
      await tap('上级任务')
      await tap('清空')
      await chooseToday('计划开始时间')
      await chooseToday('计划结束时间')
      await pick('负责人', { id: 9, username: '赵强' })
      await tap('提交')
    },
    call: '/project/progress/son/add',
    body: {
      ...{ id: '', approve_status: 0, project_id: '21', progress_id: 40, pid: 0, task_name: '装修' },
      ...{ start_time: '2026-03-15', end_time: '2026-03-15', duration: 1, principal: '9' },
      ...{ describe: '', remark: '' },
    },
  },

  'the amount of a letter if the form has no field for the fee': {
    route: 'workFinance/pages/letterReceive/form',
    answers: form(
      ['project_id', '项目名称', 'project_id'],
      ['join_margin', '关联保函', 'join_margin'],
      ['margin_money', '到账金额(元)', 'inputNumber'],
    ),
    async does() {
      await pick('项目名称', city)
      await pick('关联保函', { id: 81, title: '履约保函', margin_money: '2000.00', procedure_money: '4.00' })
      await tap('提交')
    },
    call: '/finance/letter_receive/add',
    body: {
      ...{ id: '', approve_status: 0, title: '临江新城_2000.00_李晓峰', attachment_id: '' },
      ...{ project_id: '21', join_margin: '81', margin_money: '2000.00' },
    },
  },

  'a deposit that is returned': {
    route: 'workFinance/pages/marginReturn/form',
    async does() {
      await pick('关联保证金收取', {
        ...{ id: 80, title: '履约保证金', margin_type: 2, margin_money: '5000.00' },
        ...{ project_id: 21, project_name: '临江新城', payer_unit: 5, payer_unit_name: '临江城投' },
      })
      await pick('到账方式', transfer)
      await tap('提交')
    },
    call: '/finance/margin_return/add',
    body: {
      ...{ id: '', approve_status: 0, title: '临江新城_临江城投_5000.00_李晓峰', join_margin: '80' },
      ...{ margin_type: 2, margin_money: '5000.00', project_id: 21, payer_unit: 5, pay_type: '3' },
      ...{ bank_account: '', bank: '', remark: '', attachment_id: '' },
    },
  },

  'an inspection with photos': {
    route: 'workBenchOnSite/pages/quality/inspect/form',
    query: { id: '50' },
    answers: {
      ...form(['project_id', '检查项目', 'project_id'], ['inspect_name', '巡检名称', 'input']),
      get '/project/quality/inspect/look/50'() {
        return inspection()
      },
    },
    async does() {
      await tap('通道')
      await type('说明', '畅通')
      await tap('确认')
      await tap('提交')
    },
    call: '/project/quality/inspect/edit',
    body: {
      ...{ id: '50', approve_status: 0, project_id: 21, inspect_name: '三月巡检', attachment_id: '91' },
      item: [
        railing,
        {
          ...{ id: 502, check_name: '通道', remark: '畅通', inspect_result: 1 },
          ...{ attachment_id: '', attachment_list: [] },
        },
      ],
    },
  },

  'a notice about the problems found in an inspection': {
    route: 'workBenchOnSite/pages/quality/inspect/rectify',
    query: { id: '50' },
    answers: {
      ...form(
        ['project_id', '检查项目', 'project_id'],
        ['rectify_name', '整改名称', 'input'],
        ['rectify_time', '要求整改日期', 'datePicker'],
        ['rectify_man', '整改人', 'userNameSelect'],
        ['check_man', '复检人', 'userNameSelect'],
      ),
      '/project/quality/inspect/look/50': inspection(),
    },
    async does() {
      await type('整改名称', '护栏整改')
      await tap('添加检查项')
      await tap('提交')
    },
    call: '/project/quality/rectify/add',
    body: {
      ...{ approve_status: 0, quality_safety_id: '50', project_id: 21, rectify_name: '护栏整改' },
      ...{ rectify_time: '2026-03-15', rectify_man: '3', check_man: '3', attachment_id: '91' },
      item: [
        {
          ...{ ...railing, quality_safety_item_id: 501, inspect_name: '护栏', inspect_remark: '松动' },
          ...{ inspect_attachment_id: 92, inspect_attachment_list: [sameFile(92)] },
        },
        {
          ...{ quality_safety_item_id: 0, inspect_name: '', inspect_remark: '' },
          ...{ inspect_attachment_id: '', inspect_attachment_list: [] },
        },
      ],
    },
  },

  'a decision on a salary sheet, opened from finance': {
    route: 'workFinance/pages/salaryClearing/look',
    query: { id: '60', marking: 'staff_salary', title: '工资结算详情' },
    answers: {
      ...form(),
      '/oawork/staff_salary/look/60': {
        ...{ id: 60, firm_id: 2, approve_status: 1, salary_item: [], btn: { is_approve: 1 } },
      },
    },
    async does() {
      await tap('审批')
      await tap('驳回')
      await tap('确认驳回')
    },
    call: '/system/process/approve',
    body: {
      ...{ firm_id: 1, type: 'staff_salary', process_id: 60, approve_status: -1 },
      ...{ remark: '', attachment_id: '', approve_sign: '' },
    },
  },

  'an enrolment after switching to a tender with fewer fields': {
    route: 'workBenchTender/pages/tenderEnroll/form',
    answers: {
      ...form(['project_name', '项目名称', 'project_name'], ['location', '项目地点', 'location']),
      '/tender/project/look/31': {
        id: 31,
        project_name: '一期',
        location: '临江',
        attachment_list: [file(91)],
      },
      '/tender/project/look/32': { id: 32, project_name: '二期' },
    },
    async does() {
      for (const [id, project_name] of [
        [31, '一期'],
        [32, '二期'],
      ] as const) {
        await pick('选择商机', { id, project_name })
        await vi.waitFor(() => expect(document.querySelector('textarea')?.value).toBe(project_name))
      }
      await tap('提交')
    },
    call: '/tender/enroll/add',
    body: {
      ...{
        id: '',
        approve_status: 0,
        tender_id: '32',
        project_name: '二期',
        location: '',
        attachment_id: '',
      },
    },
  },

  'certificates that were chosen before the project': {
    route: 'workBenchLicense/pages/licenseApply/form',
    query: { type: '1' },
    answers: form(['type', '用证类型', 'radio'], ['project_id', '项目名称', 'project_id']),
    async does() {
      await pick('证书库选择', {
        id: 70,
        admin_id: 9,
        username: '赵强',
        type_name: '施工员',
        admin_status: 1,
      })
      await pick('项目名称', { id: 20, project_name: '滨河路' })
      await pick('项目名称', city)
      await tap('提交')
    },
    call: '/licensecert/apply/add',
    body: {
      ...{ id: '', approve_status: 0, type: '1', project_id: '21', attachment_id: '' },
      use_cert: [
        {
          ...{ type: '1', project_id: '21', admin_cert_id: 70, admin_id: 9, username: '赵强' },
          ...{ type_name: '施工员', user_status: 1, cert_station: '', is_lock: 0, staff_cert_cost: '0.00' },
          ...{ start_use_time: '', may_end_time: '', remark: '' },
        },
      ],
    },
  },

  'a search for projects': {
    route: 'pages/tabbar/project',
    answers: {
      '/system/table_setting/get_set': [
        { prop: 'project_name', label: '项目名称', inquireType: 'fuzzySearch', visible: 1 },
        { prop: 'createtime', label: '添加日期', inquireType: 'dateRange', visible: 1 },
        { prop: 'project_status', label: '项目状态', inquireType: 'select', visible: 1 },
      ],
      '/project/project/list': { list: [], total: 0 },
    },
    async does() {
      await tap('筛选')
      await type('项目名称', '云溪')
      await chooseDays('添加日期', 1, 31)
      await tap('筛选')
    },
    call: '/project/project/list',
    body: {
      ...{ page: 1, page_size: 10, sort: 'desc', sort_field: 'id' },
      search_field: {
        ...{ project_name: '云溪', project_status: '', property: '' },
        ...{ reach_time_start: '2026-03-01 00:00:00', reach_time_end: '2026-03-31 23:59:59' },
      },
    },
  },

  'a search for contracts if the form has no project yet': {
    route: 'subPages/pages/chooseProject/contractCom',
    query: { project: '' },
    answers: { '/project/construction/contract/list': { list: [], total: 0 } },
    async does() {
      await tap('筛选')
      await pick('项目名称', city)
      await tap('筛选')
    },
    call: '/project/construction/contract/list',
    body: {
      ...{ page: 1, page_size: 10, sort: 'desc', sort_field: 'id' },
      search_field: {
        ...{ contract_name: '', firm_id: '', approve_status: 99, project_id: '21' },
        ...{ time: '', partya_unit: '', signer_status: '' },
      },
    },
  },

  'a fee whose payment is sent after midnight': {
    route: 'workBenchTender/pages/tenderEnroll/components/play',
    query: { id: '60' },
    async does() {
      await chooseToday('支付日期')
      await pick('支付账户', { id: 4, name: '基本户' })
      await pick('款项类型', { id: 5, name: '投标费' })
      vi.setSystemTime('2026-03-16T00:05:00')
      await tap('提交')
    },
    call: '/tender/enroll/pay',
    body: {
      ...{ id: '60', pay_time: '2026-03-15', firm_account: '4', funds_type: '5', remark: '' },
      ...{ attachment_id: '', invoice_time: '2026-03-15', outer_issuer: 3 },
    },
  },

  'a search in the work of a team': {
    route: 'workBenchLabourservice/pages/team/look',
    query: { id: '90', marking: 'labour_team', title: '班组详情' },
    answers: {
      '/labourservice/team/look/90': { id: 90, source: 1, team_name: '一班', item: [] },
      '/labourservice/team/statis/register': { list: [], total: 0 },
    },
    async does() {
      await tap('用工登记')
      await pick('项目', city)
      await chooseDays('登记日期', 2, 9)
    },
    call: '/labourservice/team/statis/register',
    body: {
      ...{ page: 1, page_size: 10, team_id: 90, project_id: '21', project_name: '临江新城', reasons: '' },
      ...{ register_start_time: '', register_end_time: '' },
      ...{ create_start_time: '2026-03-02', create_end_time: '2026-03-09' },
    },
  },
}

test.each(Object.entries(cases))('%s', async (_, { route, query = {}, answers = {}, does, call, body }) => {
  const sent: unknown[] = []
  const serve = (path: string, asked: unknown) => {
    if (path === call) sent.push(asked)
    return answers[path] ?? null
  }
  page = openTrial((await findPage(route, query)) as Component, {}, serve, query, route)
  await does()
  await vi.waitFor(() => expect(sent.at(-1)).toEqual(body))
})
