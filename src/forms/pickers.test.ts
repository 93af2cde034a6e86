import { beforeEach, expect, it, vi } from 'vitest'
import { makeContext, type Page, topPage } from '@/platform/pages'
import { openPicker, summarize } from './pickers'

const take = vi.fn()
const answer = (
  name: 'choose-project' | 'choose-admin-user' | 'choose-setting' | 'sign-canvas',
  records: unknown,
) => makeContext(topPage.value as Page).context.answer(name, records as never)

beforeEach(() => take.mockClear())

it.each([
  ['records', 'radio', [{ id: 3 }, { id: '8' }], [{ id: 3 }, { id: '8' }]],
  ['no empty choice', 'radio', [], undefined],
  ['an empty choice if several can be chosen', 'checkbox', [], []],
  ['no entry without an id', 'checkbox', [{ id: 0 }], undefined],
  ['only the entries with an id', 'radio', [{ id: 0 }, { id: 3 }], [{ id: 3 }]],
] as const)('takes %s', (_, type, chosen, taken) => {
  openPicker('project', { type }, take)
  answer('choose-project', chosen)
  expect(take.mock.calls[0]?.[0].map(({ id }: { id: unknown }) => ({ id }))).toEqual(taken)
})

it('takes a dictionary entry as a list, and ignores an empty one', () => {
  openPicker('pay_type', {}, take)
  answer('choose-setting', { id: 5, name: '转账' })
  openPicker('pay_type', {}, take)
  answer('choose-setting', { id: 0 })
  expect(take.mock.calls).toEqual([[[{ id: 5, name: '转账' }]]])
})

it('adds fields that a server has left out as empty texts', () => {
  openPicker('staff', {}, take)
  answer('choose-admin-user', { id: 3, username: '张三', firm_id: 2 })
  const left = { firm_name: '', department_id: '', departmen_name: '' }
  expect(take).toHaveBeenCalledWith([{ id: 3, username: '张三', firm_id: 2, ...left }])
})

it('takes an empty answer when asked to', () => {
  openPicker('signature', {}, take, { empty: true })
  answer('sign-canvas', '')
  expect(take).toHaveBeenCalledWith([])
})

it('opens the page with the fixed query of the picker, which overrides the given one', () => {
  openPicker('material_put_item', { project_id: 7, type: 'checkbox' }, take)
  expect(topPage.value?.route).toBe('subPages/pages/chooseMaterialPlan/index')
  expect(topPage.value?.query).toEqual({ project_id: '7', type: '4' })
})

it('joins the ids and the names of several records', () => {
  const staff = [
    { id: 3, username: '张三' },
    { id: 8, username: '李四' },
  ]
  expect(summarize('staff', staff as never)).toEqual({ ids: '3,8', names: '张三,李四' })
})
