import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { openPage, type Query } from '@/platform/pages'
import { picker } from '../definePicker'
import { openTrial } from '../page.trial'
import PickerPage from './PickerPage.vue'

vi.mock('@/platform/pages', async original => ({
  ...(await original<object>()),
  openPage: vi.fn(),
}))

interface Contract {
  id: number
  contract_name: string
  project_id: number
  status: number
  signed: string
}
const contracts = Array.from({ length: 12 }, (_, index) => ({
  id: 12 - index,
  contract_name: `合同${12 - index}`,
}))

const declared = picker<Contract>({
  title: '合同选择',
  url: '/contract/list',
  card: { rows: [] },
  search: {
    contract_name: { title: '名称' },
    status: { title: '状态' },
    signed: { title: '日期', kind: 'dateRange' },
    project_id: { title: '项目', from: 'project' },
  },
  preset: ({ status, project, project_name }) => ({ status, kind: 2, project_id: project, project_name }),
  filter: ({ project }) => ({ project_id: project }),
  offers: { sealed: 0 },
  starts: {
    marking: 'project_update',
    opens: 'workBenchProject/pages/update-project/form',
    query: ({ id }) => ({ project_id: id }),
  },
})

const route = 'subPages/pages/chooseProject/contractCom'
const asked: unknown[] = []
let page: ReturnType<typeof openTrial>
/** Opens the picker. The server has more than one page of contracts. */
async function open(query: Query) {
  const serve = (_: string, { page, page_size, search_field }: Record<string, number>) => {
    asked.push(search_field)
    return {
      list: contracts.slice((Number(page) - 1) * Number(page_size), Number(page) * Number(page_size)),
      total: 12,
    }
  }
  page = openTrial(PickerPage, { picker: declared }, serve, query, route)
  await vi.waitFor(() => expect(page.texts('[data-card]')).toHaveLength(12))
}
beforeEach(() => {
  vi.clearAllMocks()
  asked.length = 0
})
afterEach(() => page.close())

it.each<[string, Query, string[], number[]]>([
  ['several, including those chosen before', { type: 'checkbox', ids: '11,1' }, ['合同5'], [11, 5, 1]],
  ['the remaining records when one is unticked', { type: 'checkbox', ids: '11,1' }, ['合同11'], [1]],
  ['another record than the one chosen before', { ids: '1' }, ['合同5', '合同7'], [7]],
  ['the record chosen before, even if nothing has changed', { ids: '7' }, [], [7]],
  ['nothing', {}, [], []],
])('answers with %s', async (_, query, taps, chosen) => {
  await open(query)
  for (const name of taps) await page.tap(name)
  await page.tap('确定')
  expect(page.context.reply).toHaveBeenCalledExactlyOnceWith(
    'choose-contractCom',
    contracts.filter(({ id }) => chosen.includes(id)),
  )
})

it.each([
  [['30.00'], '30.00', 1],
  [['30.00', '20.00'], '20.00', 2],
  [['全选', '20.00'], '30.00', 1],
])('distinguishes the same goods at two prices when %s is tapped', async (taps, price, count) => {
  const serve = vi.fn(() => ({
    list: ['20.00', '30.00'].map(price => ({ id: 7, contract_name: price, price })),
    total: 40,
  }))
  const lines = { ...declared, body: { page: undefined } }
  page = openTrial(PickerPage, { picker: lines }, serve, { type: 'checkbox' }, route)
  for (const name of taps) await page.tap(name)
  expect(document.querySelectorAll('.row :checked')).toHaveLength(count)
  await page.tap(`确定(${count}/2)`)
  const answer = [expect.objectContaining({ id: 7, price })]
  expect(page.context.reply).toHaveBeenCalledExactlyOnceWith('choose-contractCom', answer)
  expect(serve, 'All lines come in one answer').toHaveBeenCalledOnce()
})

it('keeps and shows the filter of the opener when the user resets the search', async () => {
  await open({ project: '7', project_name: '滨江花园', status: '1' })
  const demanded = { project_id: '7', kind: 2, status: '1', sealed: 0, contract_name: '', signed: '' }
  await page.tap('筛选')
  await page.tap('重置')
  await page.tap('筛选')
  expect(page.texts('.van-field')).toContain('项目滨江花园')
  expect(asked).toEqual(Array(3).fill(demanded))
})

it('applies `offers` unless the choice is for a search', async () => {
  const search = async (query: Query) => {
    await open(query)
    page.close()
    return asked.at(-1)
  }
  expect(await search({})).toMatchObject({ sealed: 0 })
  expect(await search({ all: 'true' })).not.toHaveProperty('sealed')
})

it.each([
  ['project_update', [['workBenchProject/pages/update-project/form', { project_id: 5 }]]],
  ['tender_update', []],
])('starts a process only if the picker was opened for it (%s)', async (marking, opened) => {
  await open({ routetype: 'approve', marking })
  await page.tap('确定')
  await page.tap('合同5')
  await page.tap('确定')
  expect(vi.mocked(openPage).mock.calls).toEqual(opened)
  expect(page.context.reply).not.toHaveBeenCalled()
  // After starting a process, nothing is ticked.
  expect(document.querySelectorAll(':checked').length).toBe(opened.length ? 0 : 1)
})

describe('in a long list', () => {
  const many = Array.from({ length: 1200 }, (_, index) => ({
    id: index + 1,
    contract_name: `合同${index + 1}`,
  }))
  let requests = 0
  function openLong(query: Query) {
    requests = 0
    const serve = (_: string, { page, page_size }: Record<string, number>) => {
      requests++
      const end = Number(page) * Number(page_size)
      if (end === 20) throw '没有网络'
      return { list: many.slice(end - Number(page_size), end), total: many.length }
    }
    page = openTrial(PickerPage, { picker: declared }, serve, query, route)
  }

  it('does not fetch the records of an unchanged choice', async () => {
    openLong({ ids: '1100', names: '合同1100' })
    await vi.waitFor(() => expect(page.texts('.bottom-bar p')).toEqual(['合同1100']))
    page.close()
    openLong({ type: 'checkbox', ids: '1100,1150' })
    await page.tap('确定')
    expect(page.context.close).toHaveBeenCalledOnce()
    expect(page.context.reply).not.toHaveBeenCalled()
    expect(requests).toBeLessThan(3)
  })

  it('answers with ticked records that were not listed yet, and keeps ticks during a search', async () => {
    openLong({ type: 'checkbox', ids: '540,9999' })
    await page.tap('合同1')
    await page.tap('筛选')
    await page.tap('重置')
    await page.tap('确定')
    await page.tap('确定')
    const answer = many.filter(({ id }) => id === 1 || id === 540)
    await vi.waitFor(() =>
      expect(page.context.reply).toHaveBeenCalledExactlyOnceWith('choose-contractCom', answer),
    )
  })
})
