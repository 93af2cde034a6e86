// @vitest-environment node
import { expect, test, vi } from 'vitest'
import type { Data } from './define'
import { kinds } from './kinds'
import { startTrial } from './trial'

const warn = vi.spyOn(console, 'warn')
const error = vi.spyOn(console, 'error')
const trial = await startTrial()
const admin = await trial.as('admin')

test('every seed finds the records that it names', () => {
  expect(warn.mock.calls.flat()).toEqual([])
})

const types = [...kinds.values()].filter(({ api }) => api.length)

test.each(types)(
  '$marking gives its settings, its list and its first record',
  async ({ api: [base], marking, search, rights }) => {
    expect(rights.see, 'The menu has no entry for this type, so it has to name its right').toBeDefined()
    const settings = await admin('/system/table_setting/get_set', { tab_type: 2, marking })
    const offered = settings.data.map(({ prop }: Data) => prop)
    expect(offered, 'A search field that the form lacks is declared in full').toEqual(
      search?.map(field => (typeof field === 'string' ? field : field.name)) ??
        expect.arrayContaining(['firm_id']),
    )
    expect(await admin('/system/form_setting/get_from_set', { marking })).toMatchObject({ code: 200 })
    const answer = await admin(`${base}/list`, { page: 1, page_size: 10, search_field: {} })
    expect(answer).toMatchObject({ code: 200 })
    const id = answer.data.list?.[0]?.id
    if (id) {
      const seen = await admin(`${base}/look/${id}`)
      expect(seen).toMatchObject({ code: 200, data: { id } })
      const copied = await admin(`${base}/add`, { ...seen.data, id: '' })
      expect(copied.msg, 'Forms send back all they were given').not.toMatch(/无效|有效|小数|选项|大于0/)
    }
    expect(error.mock.calls).toEqual([])
  },
)

test('nonsense in a record spoils neither it nor the list', async () => {
  for (const { marking, api, fields, lines } of types)
    for (const value of [null, 'x', { a: 1 }, [null, 1, { id: {} }]]) {
      const names = [...fields.keys(), ...Object.keys(lines)]
      const nonsense = Object.fromEntries(names.map(name => [name, value]))
      const call = async (path: string, body?: object) => {
        const { code, data } = await admin(`${api[0]}/${path}`, body)
        expect([0, 200], `${path} of ${marking}`).toContain(code)
        return data
      }
      const id = (await call('add', nonsense))?.id
      if (id) await call(`look/${id}`)
      await call('edit', { ...nonsense, id })
      await call('list', { search_field: {} })
    }
})
