import { afterEach, expect, test, vi } from 'vitest'
import { type App, createApp, h, nextTick, reactive, watch } from 'vue'
import { product } from '@/utils/money'
import type { AnyLines } from '../lines'
import type { AnyRecord } from '../record'
import LineSection from './LineSection.vue'
// Load the editor in advance: otherwise the first tap would wait too long for it.
import './LineEditor.vue'

vi.mock('@/platform/messages', async original => ({
  ...(await original<object>()),
  confirm: async () => true,
}))

const declared: AnyLines = {
  title: '明细',
  columns: { 名称: 'name' },
  add: [{ text: '添加行', row: () => ({ name: '' }) }],
  editor: { fields: { name: { title: '名称' } } },
}

let app: App
afterEach(() => {
  app.unmount()
  document.body.innerHTML = ''
})

/** A form with two lines. `tap` taps the element with the text, `type` writes into the open editor. */
function show(
  more: Partial<AnyLines> = {},
  values = reactive({ item: [{ name: '甲' }, { name: '乙' }] }),
  wrong?: object,
) {
  app = createApp(() => h(LineSection, { name: 'item', declared: { ...declared, ...more }, values, wrong }))
  app.mount(document.body.appendChild(document.createElement('div')))
  const find = (text: string) =>
    [...document.querySelectorAll<HTMLElement>('button, td, [role=button]')].find(
      element => element.textContent === text || element.getAttribute('aria-label') === text,
    )
  return {
    names: () => values.item.map(line => line.name),
    async tap(text: string) {
      await vi.waitFor(() => expect(find(text)).toBeDefined())
      find(text)?.click()
      await nextTick()
    },
    async type(text: string) {
      const input = await vi.waitFor(() => {
        const found = document.querySelector('textarea')
        expect(found).toBeTruthy()
        return found as HTMLTextAreaElement
      })
      input.value = text
      input.dispatchEvent(new Event('input'))
      await nextTick()
    },
  }
}

test.each([
  ['a copy is written back by 确认', {}, '确认', ['丙', '乙']],
  ['a copy is dropped when the editor closes', {}, '关闭', ['甲', '乙']],
  ['a live line keeps its input when the editor closes', { live: true }, '关闭', ['丙', '乙']],
  ['删除 removes the line', {}, '删除', ['乙']],
] as const)('%s', async (_, more, button, names) => {
  const form = show(more)
  await form.tap('甲')
  await form.type('丙')
  await form.tap(button)
  await vi.waitFor(() => expect(form.names()).toEqual(names))
})

test('an editor starts with the line, not with input that was dropped before', async () => {
  const form = show()
  await form.tap('甲')
  await form.type('丙')
  await form.tap('关闭')
  await form.tap('甲')
  await form.tap('确认')
  expect(form.names()).toEqual(['甲', '乙'])
})

test.each([
  ['确认', ['丙']],
  ['删除', []],
])('an editor changes its own line after another one was removed (%s)', async (button, names) => {
  const values = reactive({ item: [{ name: '甲' }, { name: '乙' }] })
  const form = show({}, values)
  await form.tap('乙')
  values.item.splice(0, 1)
  await form.type('丙')
  await form.tap(button)
  await vi.waitFor(() => expect(form.names()).toEqual(names))
})

test.each([
  ['are only marks', {}, ''],
  ['are enforced by an editor with `checks`', { checks: true }, '甲'],
] as const)('the stars of a line %s', async (_, more, name) => {
  const form = show({ editor: { ...more, fields: { name: { title: '名称', required: true } } } })
  await form.tap('甲')
  await form.type('')
  await form.tap('确认')
  await vi.waitFor(() => expect(document.body.textContent?.includes('请输入名称')).toBe(Boolean(name)))
  expect(form.names()).toEqual([name, '乙'])
})

test.each([
  [true, '确认'],
  [true, '关闭'],
  [false, '确认'],
])('opening and closing the editor changes nothing (live: %s, %s)', async (live, button) => {
  const agreed = { name: '塔吊', count: 3, price: 16_000, money: '47000.00' }
  const values = reactive({ item: [{ ...agreed }] })
  const seen = vi.fn()
  watch(values, seen, { deep: true })
  const fields = {
    count: { title: '数量', kind: 'inputNumber' },
    money: { title: '金额', kind: 'inputNumber' },
    remark: { title: '备注' },
  } as const
  const computed = { money: (line: AnyRecord) => product(line.count, line.price) }
  const form = show({ ...(live && { live }), editor: { fields }, computed }, values)
  await form.tap('塔吊')
  await form.tap(button)
  await vi.waitFor(() => expect(document.querySelector('.van-popup:not([style*="none"])')).toBeNull())
  expect(seen).not.toHaveBeenCalled()
  expect(values.item).toEqual([agreed])
})

test('确认 computes a field that is 0, even if nothing was typed', async () => {
  const values = reactive({ item: [{ name: '0', missing: 0 }] })
  const form = show({ computed: { missing: line => 7 - line.name } }, values)
  await form.tap('0')
  await form.tap('确认')
  await vi.waitFor(() => expect(values.item).toEqual([{ name: '0', missing: 7 }]))
})

test('a new line is added at once, or opens in the editor and is added by 确认', async () => {
  const row = () => ({ name: '' })
  const add = [
    { text: '添加行', row },
    { text: '填写一行', row, opens: true },
  ] as const
  const form = show({ add })
  await form.tap('添加行')
  expect(form.names()).toEqual(['甲', '乙', ''])
  await form.tap('填写一行')
  await form.type('丙')
  expect(form.names()).toEqual(['甲', '乙', ''])
  await form.tap('确认')
  await vi.waitFor(() => expect(form.names()).toEqual(['甲', '乙', '', '丙']))
})

test.each([
  ['确认', '乙'],
  ['关闭', '乙'],
  ['关闭', '甲'],
])('a line keeps its picked records and files after %s with the name %s', async (button, name) => {
  const held = { worker_id: 4, worker_name: '王建国', attachment_id: '8', attachment_list: [{ id: 8 }] }
  const values = reactive({ item: [{ name: '甲', ...held }] })
  const fields = {
    name: { title: '名称' },
    worker_id: { title: '工人', from: 'worker' },
    attachment_id: { title: '附件', kind: 'CustomFileUpload' },
  } as const
  const form = show({ live: true, editor: { fields } }, values)
  await form.tap('甲')
  await form.type(name)
  expect(document.body.textContent).toContain('王建国')
  await form.tap(button)
  await vi.waitFor(() => expect(values.item).toMatchObject([{ name, ...held }]))
})

test('an invalid row that prevents a save is marked until it is corrected', async () => {
  const values = reactive({ item: [{ name: '4' }, { name: '1e5' }] })
  show({ live: true, editor: { fields: { name: { title: '数量', kind: 'inputNumber' } } } }, values, {})
  const marked = () =>
    [...document.querySelectorAll('.mistake, .marked')].map(({ textContent }) => textContent)
  expect(marked()).toEqual(['明细第2行（1e5）数量：请输入正确的数字', '21e5'])
  values.item[1] = { name: '5' }
  await nextTick()
  expect(marked()).toEqual([])
})
