import { describe, expect, it, vi } from 'vitest'
import { requestApi } from '@/api'
import { type Paging, usePagedList } from './usePagedList'

vi.mock('@/platform/messages', () => ({ toast: vi.fn() }))

type Row = { id: number; state?: string }

/** A server with records that can change between requests. */
function company(count: number) {
  const server = {
    records: Array.from({ length: count }, (_, place): Row => ({ id: count - place })),
    asked: [] as (Paging & { filter: string })[],
    down: false,
    load: async (paging: Paging, filter: string) => {
      server.asked.push({ ...paging, filter })
      if (server.down) throw new Error('down')
      const from = (paging.page - 1) * paging.page_size
      return { list: server.records.slice(from, from + paging.page_size), total: server.records.length }
    },
  }
  return server
}
const ids = (rows: Row[]) => rows.map(row => row.id)

describe('a paged list', () => {
  it('keeps the filter of its search and stops at the end', async () => {
    const server = company(12)
    const list = usePagedList(server.load)
    await list.start('a')
    await list.more()
    await list.more()
    expect(server.asked).toEqual([
      { page: 1, page_size: 10, filter: 'a' },
      { page: 2, page_size: 10, filter: 'a' },
    ])
    expect(list.rows.value).toHaveLength(12)
  })

  it('ends when the server repeats the first page, but not when rows have only moved down', async () => {
    const server = company(45)
    const list = usePagedList(server.load)
    await list.start('')
    await list.more()
    server.records.unshift(...Array.from({ length: 15 }, (_, place) => ({ id: 100 + place })))
    while (!list.finished.value) await list.more()
    expect(ids(list.rows.value)).toEqual(ids(server.records.slice(15)))

    const same = usePagedList(paging => server.load({ ...paging, page: 1 }, 'same'))
    await same.start()
    await same.more()
    expect(same.finished.value).toBe(true)
    expect(same.rows.value).toHaveLength(10)
  })

  it('asks for the same page again after a failure', async () => {
    const server = company(25)
    const list = usePagedList(server.load)
    await list.start('')
    server.down = true
    await list.more()
    expect(list.failed.value).toBeTruthy()
    server.down = false
    await list.more()
    expect(ids(list.rows.value)).toEqual(ids(server.records.slice(0, 20)))
  })

  it('keeps its rows while there is no network, but not those that may have changed', async () => {
    const server = company(12)
    const list = usePagedList(server.load)
    await list.start('a')
    server.down = true
    await list.refreshRow(12)
    expect(list.rows.value).toHaveLength(10)
    vi.stubGlobal('fetch', () => Promise.reject(new Error('no answer')))
    await requestApi({ url: '/oawork/seal/edit', method: 'POST' }).catch(() => {})
    await list.refreshRow(12)
    expect([list.rows.value, list.failed.value]).toEqual([[], '加载失败'])
    server.down = false
    await list.more()
    expect(list.rows.value).toHaveLength(10)
    expect(server.asked.at(-1)).toEqual({ page: 1, page_size: 10, filter: 'a' })
  })

  it('fetches the first page only once if it is reloaded meanwhile', async () => {
    const server = company(25)
    const list = usePagedList(server.load)
    await Promise.all([list.start(''), list.reload()])
    expect(server.asked).toHaveLength(1)
  })

  it('drops the answer to an earlier search', async () => {
    const answers: (() => void)[] = []
    const list = usePagedList<Row, string>(
      (_, filter) =>
        new Promise(resolve => answers.push(() => resolve({ list: [{ id: 1, state: filter }], total: 1 }))),
    )
    const first = list.start('old')
    const second = list.start('new')
    answers[1]?.()
    answers[0]?.()
    await Promise.all([first, second])
    expect(list.rows.value).toEqual([{ id: 1, state: 'new' }])
    expect(list.loading.value).toBe(false)
  })

  it('fills the gap of a deleted row while the server has more', async () => {
    const server = company(11)
    const list = usePagedList(server.load)
    await list.start('')
    server.records.splice(3, 1)
    await list.dropRow(8)
    expect(ids(list.rows.value)).toEqual([11, 10, 9, 7, 6, 5, 4, 3, 2, 1])
    expect(list.finished.value).toBe(true)
  })

  it('fills the gap later if the row could not be fetched at once', async () => {
    const server = company(25)
    const list = usePagedList(server.load)
    await list.start('')
    server.records.splice(3, 1)
    server.down = true
    await list.dropRow(22)
    server.down = false
    await list.more()
    await list.more()
    expect(ids(list.rows.value)).toEqual(ids(server.records.slice(0, 20)))
  })

  it('misses no row after quick deletions, even while more rows are loading', async () => {
    const server = company(35)
    const list = usePagedList(server.load)
    await list.start('')
    const remove = (id: number) => {
      server.records = server.records.filter(row => row.id !== id)
      return list.dropRow(id)
    }
    await Promise.all([remove(33), remove(31)])
    await Promise.all([list.more(), remove(30), remove(29)])
    while (!list.finished.value) await list.more()
    expect(ids(list.rows.value)).toEqual(ids(server.records))
  })

  it('never replaces a row with an older state, in whatever order the answers arrive', async () => {
    const approved = [{ id: 1, state: 'approved' }]
    const answers = [{ list: [{ id: 1, state: 'open' }], total: 1 }]
    let late = (_: unknown) => {}
    const load = vi.fn(async () => answers.shift() ?? new Promise<never>(done => (late = done as never)))
    const list = usePagedList<{ id: number; state: string }, string>(load)
    await list.start('')
    const refreshed = list.refreshRow(1)
    answers.push({ list: approved, total: 1 })
    await list.reload()
    late({ list: [{ id: 1, state: 'open' }], total: 1 })
    await refreshed
    expect(list.rows.value).toEqual(approved)
  })

  it('refreshes a single row, or all rows if another record has taken its place', async () => {
    const server = company(5)
    const list = usePagedList(server.load)
    await list.start('')
    server.records[1] = { id: 4, state: 'approved' }
    await list.refreshRow(4)
    expect(list.rows.value[1]).toEqual({ id: 4, state: 'approved' })

    server.records.splice(1, 1)
    await list.refreshRow(4)
    expect(ids(list.rows.value)).toEqual([5, 3, 2, 1])
  })
})
