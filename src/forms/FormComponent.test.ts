import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createApp, defineComponent, h, nextTick, reactive, ref } from 'vue'
import FormComponent from './FormComponent.vue'
import { normalizeFormFields } from './pipeline'
import { userKnows } from './saving'
import type { Values } from './types'

const uploading = ref(false)
vi.mock('./files/NewUpload.vue', () => ({
  __esModule: true,
  default: defineComponent((_, { expose }) => {
    expose({ uploading })
    return () => h('i')
  }),
}))

let page: HTMLElement
beforeEach(() => {
  page = document.body.appendChild(document.createElement('div'))
})
afterEach(() => page.remove())

/** Shows a form; returns its `validate`. */
function show(settings: object[], values: Values, slots = {}) {
  const fields = ref(normalizeFormFields(settings.map(setting => ({ props: {}, ...setting }))))
  const form = ref<InstanceType<typeof FormComponent>>()
  const render = () => h(FormComponent, { ref: form, formDataOption: fields.value, formData: values }, slots)
  createApp({ render }).mount(page)
  return () => form.value?.validate()
}
const texts = (selector: string) => [...page.querySelectorAll(selector)].map(element => element.textContent)

it('shows an error at each required field until it is filled in', async () => {
  const required = { required: 1, _fc_drag_tag: 'input' }
  const values = reactive<Values>({ name: '', money: '5' })
  const validate = show(
    [
      { ...required, name: 'name', title: '名称' },
      { ...required, name: 'money', title: '金额' },
      { ...required, name: 'unit', title: '联营单位', props: { disabled: true } },
      { ...required, name: 'id', title: 'id' },
    ],
    values,
  )
  expect(texts('.van-field__label')).toEqual(['名称', '金额'])
  await expect(validate()).rejects.toBe(userKnows)
  expect(texts('.van-field__error-message')).toEqual(['请输入名称'])

  values.name = '办公楼'
  await nextTick()
  expect(texts('.van-field__error-message')).toEqual([])
  await expect(validate()).resolves.toBe(true)
})

it('requires a choice in checkboxes, but nothing in a field of an unknown kind', async () => {
  const required = { required: 1, can_deleted: 1, options: [{ label: '3', value: 1 }] }
  const values = reactive<Values>({ floors: [''], mood: '', star: '4' })
  const validate = show(
    [
      { ...required, name: 'floors', title: '楼层', _fc_drag_tag: 'checkbox' },
      { ...required, name: 'mood', title: '心情', _fc_drag_tag: 'rate' },
      { name: 'star', title: '星级', _fc_drag_tag: 'rate' },
    ],
    values,
  )
  await expect(validate()).rejects.toBe(userKnows)
  expect(texts('.van-field__error-message')).toEqual(['请输入楼层'])
  expect(texts('.van-field__label--required')).toEqual(['楼层'])
  expect(texts('.text')).toEqual(['4'])
  values.floors = ['3']
  await expect(validate()).resolves.toBe(true)
})

it.each([
  ['phone', '联系人', 'tel'],
  ['F7', '紧急联系人电话', 'tel'],
  ['bank_account', '账户/账号', 'numeric'],
  ['F7', '补贴发放卡号', 'numeric'],
  ['id_number', '证件', 'email'],
  ['taxpayer_number', '纳税人识别号', 'email'],
  ['account', '账号', 'text'],
  ['agenda', '电话会议主题', 'text'],
])('the field %s, labelled %s, opens the keyboard %s', (name, title, keyboard) => {
  show([{ _fc_drag_tag: 'input', name, title }], {})
  expect(page.querySelector('textarea')?.inputMode).toBe(keyboard)
})

it.each([
  ['0', '48', '48'],
  ['0.00', '0.5', '0.5'],
  ['0.00', '', '0.00'],
  ['0.00', '5⌫', '0.00'],
  ['', '5⌫', ''],
  ['10', '⌫⌫', ''],
])('a number field with %s, after typing %s, holds %s', async (held, keys, number) => {
  const values = reactive<Values>({ money: held })
  show([{ _fc_drag_tag: 'inputNumber', name: 'money', title: '金额' }], values)
  const input = page.querySelector('input') as HTMLInputElement
  input.focus()
  await nextTick()
  for (const [place, key] of [...keys].entries()) {
    const text = input.value
    // Browsers may put the cursor before the existing text.
    input.value = key === '⌫' ? text.slice(0, -1) : text.slice(0, place) + key + text.slice(place)
    input.dispatchEvent(new Event('input'))
    await nextTick()
  }
  input.blur()
  await nextTick()
  expect([values.money, input.value]).toEqual([number, number])
})

it('joins pasted lines, but not those of a stored text', async () => {
  const values = reactive<Values>({ name: '一号楼\n二号楼' })
  show([{ _fc_drag_tag: 'input', name: 'name', title: '名称' }], values)
  await nextTick()
  expect(values.name).toBe('一号楼\n二号楼')
  const input = page.querySelector('textarea') as HTMLTextAreaElement
  input.value = '三号楼\n四号楼\n'
  input.dispatchEvent(new Event('input'))
  expect([values.name, input.value]).toEqual(['三号楼 四号楼', '三号楼 四号楼'])
})

it('neither refuses nor loses values that other clients have stored', async () => {
  const options = [
    { label: '钢筋', value: 1 },
    { label: '水泥', value: 2 },
  ]
  const values = reactive<Values>({ money: '-2.345', kinds: [1, 9], year: '2009', note: '甲乙丙' })
  const validate = show(
    [
      { name: 'money', title: '金额', _fc_drag_tag: 'inputNumber', value: '-2.345' },
      {
        name: 'kinds',
        title: '种类',
        _fc_drag_tag: 'checkbox',
        options,
        value: [1, 9],
        props: { title: '钢筋,砂石' },
      },
      { name: 'year', title: '年份', _fc_drag_tag: 'dateYear', value: '2009' },
      { name: 'note', title: '说明', _fc_drag_tag: 'input', props: { maxlength: 2 } },
    ],
    values,
  )
  await expect(validate()).resolves.toBe(true)
  expect(texts('.tap-text')).toEqual(['2009年'])
  expect(texts('[role=checkbox]')).toEqual(['钢筋', '水泥', '砂石'])
  page.querySelectorAll<HTMLElement>('[role=checkbox]')[1]?.click()
  await nextTick()
  expect(values).toMatchObject({ kinds: [1, 9, 2], note: '甲乙丙' })
  values.money = '-2.346'
  await nextTick()
  await expect(validate()).rejects.toBe(userKnows)
})

it.each([
  ['一号楼\r\n二号楼\r\n', '一号楼\n二号x楼\n', '一号楼\n二号x楼\n'],
  ['一号楼\n二号楼', '一号楼\n二号楼\n三号楼\n', '一号楼\n二号楼 三号楼'],
  ['一号楼\n一号楼', '一号楼', '一号楼'],
  ['一一', '一二\n一一', '一二 一一'],
  ['12', 'A5\n12', 'A5 12'],
])('replaces only new line breaks when the user changes %j to %j', async (stored, typed, expected) => {
  const values = reactive<Values>({ name: stored })
  show([{ _fc_drag_tag: 'input', name: 'name', title: '名称' }], values)
  const input = page.querySelector('textarea') as HTMLTextAreaElement
  input.value = typed
  input.dispatchEvent(new Event('input'))
  await nextTick()
  expect([values.name, input.value]).toEqual([expected, expected])
})

it('cannot be saved while a file uploads', async () => {
  const validate = show([{ _fc_drag_tag: 'CustomFileUpload', name: 'files', title: '附件' }], { files: [] })
  await vi.waitFor(() => expect(page.querySelector('i')).toBeTruthy())
  uploading.value = true
  await expect(validate()).rejects.toEqual({ msg: '文件正在上传，请稍候' })
  uploading.value = false
  await expect(validate()).resolves.toBe(true)
})

it('shows the year and the month of a record', () => {
  const year = `${new Date().getFullYear()}`
  const kinds = { year: 'dateYear', month: 'dateMonth' }
  show(
    Object.entries(kinds).map(([name, kind]) => ({ name, title: name, _fc_drag_tag: kind })),
    { year, month: '3' },
  )
  expect(texts('.tap-text')).toEqual([`${year}年`, '三月'])
})

it('draws the slots of a field after its control', () => {
  const slot = (text: string) => () => text
  show(
    [{ _fc_drag_tag: 'disabledInput', name: 'unit', title: '单位', props: { isSlot: true } }],
    { unit: '吨' },
    {
      unit: slot('a'),
      slot_0: slot('b'),
      slot_route: slot('c'),
    },
  )
  expect(texts('.van-field__body')).toEqual(['吨abc'])
})

it('fetches missing options at the next tap, even if that is on the text itself', async () => {
  const retry = vi.fn()
  show([{ name: 'firm_id', title: '所属公司', _fc_drag_tag: 'elTreeSelect', props: { retry } }], reactive({}))
  await nextTick()
  page.querySelector<HTMLElement>('.tap-text')?.click()
  expect(retry).toHaveBeenCalledTimes(1)
})

it('forgets a region that was turned to and cancelled', async () => {
  const values = reactive<Values>({ address: '河北省/石家庄市/长安区' })
  show([{ name: 'address', title: '地点', _fc_drag_tag: 'location' }], values)
  const tap = async (selector: string) => {
    const found = await vi.waitUntil(() => document.querySelector<HTMLElement>(selector))
    found.click()
    await new Promise(done => setTimeout(done))
  }
  await tap('.tap-text')
  await tap('.van-picker-column__item')
  await tap('.van-picker__cancel')
  await tap('.tap-text')
  await tap('.van-picker__confirm')
  expect(values.address).toBe('河北省/石家庄市/长安区')
})

it('lets Enter press the button of a picker', () => {
  const pick = { open: vi.fn() }
  show([{ name: 'account', title: '支付账户', _fc_drag_tag: 'input', props: { pick } }], { account: '' })
  const enter = new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true })
  page.querySelector('.tap-text')?.dispatchEvent(enter)
  expect(enter.defaultPrevented).toBe(false)
})
