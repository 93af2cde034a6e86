import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { makeContext, type Page, topPage } from '@/platform/pages'
import type { AnyFamily } from '../family'
import { openTrial } from '../page.trial'
import RecordList from './RecordList.vue'

let answerQuestion = () => {}
vi.mock('@/platform/messages', async original => ({
  ...(await original<object>()),
  confirm: () =>
    new Promise(resolve => {
      answerQuestion = () => resolve(true)
    }),
}))

const family: AnyFamily = {
  marking: 'project_pay',
  name: '项目付款',
  api: '/pay',
  right: 'pay',
  given: ({ contract }) => ({
    preset: { contract_id: contract, contract_name: '临江合同' },
    filter: { kind: 2 },
  }),
  card: { title: 'title', rows: [{ 状态: 'status' }] },
}
const settings = [
  { prop: 'contract_id', label: '合同', inquireType: 'slot' },
  { prop: 'status', label: '状态', inquireType: 'input', value: '1' },
]
const demanded = { contract_id: '7', kind: 2 }
const narrowed = { ...demanded, status: '1' }

let records: { id: number; title: string; status: string; btn: object }[]
const asked: [path: string, body: unknown][] = []
let page: ReturnType<typeof openTrial>
beforeEach(async () => {
  localStorage.setItem('buttonAuth', '[{"name":"allDel"}]')
  records = [3, 2, 1].map(id => ({ id, title: `付款${id}`, status: '待付', btn: { is_del: 1 } }))
  asked.length = 0
  const serve = (path: string, { page, page_size, search_field, ids }: Record<string, number>) => {
    if (path.includes('table_setting')) return settings
    asked.push([path, path.endsWith('list') ? [page, page_size, search_field] : ids])
    if (path.endsWith('del') && !records.some(({ id }) => id === ids)) throw '记录已删除'
    if (path.endsWith('del')) records = records.filter(({ id }) => id !== ids)
    const first = (Number(page) - 1) * Number(page_size)
    return { list: records.slice(first, first + Number(page_size)), total: records.length }
  }
  page = openTrial(RecordList, { family, folder: 'workFinance/pages/projectPay' }, serve, { contract: '7' })
  await vi.waitFor(() => expect(asked).toHaveLength(2))
  await vi.waitFor(() => expect(page.texts('h2')).toEqual(['付款3', '付款2', '付款1']))
})
afterEach(() => page.close())

it('searches with the filter that it was opened with, and again when the settings contain start values', () => {
  expect(asked).toEqual([
    ['/pay/list', [1, 10, demanded]],
    ['/pay/list', [1, 10, narrowed]],
  ])
})

it('fetches a row again when the page of its record closes, with the filter of the last search', async () => {
  await page.tap('付款2')
  expect(topPage.value).toMatchObject({
    route: 'workFinance/pages/projectPay/look',
    query: { marking: 'project_pay', id: '2', title: '项目付款详情', index: '1' },
  })
  for (const record of records) record.status = '已付'
  await page.tap('筛选')
  const status = document.querySelector('textarea') as HTMLTextAreaElement
  status.value = 'typed, but not searched'
  status.dispatchEvent(new Event('input'))
  makeContext(topPage.value as Page).context.answer('update-index')
  await vi.waitFor(() => expect(page.texts('dd')).toEqual(['待付', '已付', '待付']))
  expect(asked.slice(2)).toEqual([['/pay/list', [2, 1, narrowed]]])
})

it('deletes the chosen record, even if the list has changed before the user confirms', async () => {
  const [, second] = document.querySelectorAll<HTMLElement>('.swipe-row .action, .swipe-row .actions button')
  second?.click()
  records.unshift({ id: 4, title: '付款4', status: '待付', btn: {} })
  await page.tap('筛选')
  await page.tap('重置')
  await vi.waitFor(() => expect(page.texts('h2')).toEqual(['付款4', '付款3', '付款2', '付款1']))
  answerQuestion()
  await vi.waitFor(() => expect(page.texts('h2')).toEqual(['付款4', '付款3', '付款1']))
  expect(asked.at(-1)).toEqual(['/pay/del', 2])
})

it('drops a record that somebody else has deleted', async () => {
  const [, second] = document.querySelectorAll<HTMLElement>('.swipe-row .action, .swipe-row .actions button')
  second?.click()
  records.splice(1, 1)
  answerQuestion()
  await vi.waitFor(() => expect(page.texts('h2')).toEqual(['付款3', '付款1']))
})

it('adds the query of the chosen tab, and opens the links of the cards', async () => {
  page.close()
  const bodies: object[] = []
  const list: AnyFamily['list'] = {
    search: { name: { title: '姓名' } },
    flat: true,
    tabs: { 已签订合同: { is_contract: 1 }, 未签订合同: { is_contract: 0 } },
    opens: ({ contract_id }) => ['admin_sign', contract_id],
  }
  const serve = (_: string, body: { is_contract: number }) => {
    bodies.push(body)
    return { list: [{ id: 5, title: '梁晨', contract_id: body.is_contract && 8 }], total: 1 }
  }
  page = openTrial(RecordList, { family: { ...family, given: undefined, list }, folder: '' }, serve)
  await page.tap('梁晨')
  expect(topPage.value?.query).toMatchObject({ marking: 'admin_sign', id: '8' })
  const opened = topPage.value
  document.querySelectorAll<HTMLElement>('.van-tab')[1]?.click()
  await vi.waitFor(() => expect(bodies).toMatchObject([{ is_contract: 1 }, { is_contract: 0 }]))
  await page.tap('梁晨')
  expect(topPage.value).toBe(opened)
})

it('drops start values without a search field', async () => {
  const bodies: object[] = []
  const serve = (path: string, { search_field }: { search_field: object }) => {
    if (path.includes('table_setting')) return [{ prop: 'title', label: '摘要', inquireType: 'input' }]
    bodies.push(search_field)
    return { list: [], total: 0 }
  }
  page.close()
  const given = () => ({ preset: { kind: '2' } })
  page = openTrial(RecordList, { family: { ...family, given }, folder: '' }, serve)
  await vi.waitFor(() => expect(bodies).toEqual([{ kind: '2' }, { title: '' }]))
})
