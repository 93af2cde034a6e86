import { expect, it, vi } from 'vitest'
import { getDepartmentList } from '@/api'
import { loadDepartments } from './loadDepartments'
import type { Values } from './types'

vi.mock('@/api', async original => ({ ...(await original<object>()), getDepartmentList: vi.fn() }))
vi.mock('@/platform/messages', () => ({ toast() {}, notice() {} }))
const answer = vi.mocked(getDepartmentList)
const departments = (name: string) => ({ code: 200, msg: '', data: [{ id: 1, name }] })

it('offers the departments of the company that was chosen last', async () => {
  const department: { options?: { label?: string; value: string }[]; retry?: () => unknown } = { options: [] }
  const values: Values = { firm_id: '1' }
  let answerFirst = (_: ReturnType<typeof departments>) => {}
  answer.mockReturnValueOnce(
    new Promise(resolve => {
      answerFirst = resolve
    }),
  )
  const first = loadDepartments(department, values)
  values.firm_id = '2'
  answer.mockResolvedValueOnce(departments('财务部'))
  await loadDepartments(department, values)
  answerFirst(departments('工程部'))
  await first
  expect(department.options?.map(option => option.label)).toEqual(['财务部'])

  Object.assign(values, { firm_id: '3', department_id: '1' })
  answer.mockRejectedValueOnce({ msg: '没有网络' })
  await loadDepartments(department, values)
  expect([department.options?.[0]?.label, values.department_id]).toEqual(['财务部', '1'])
  answer.mockResolvedValueOnce(departments('质安部'))
  await department.retry?.()
  expect([department.options?.[0]?.label, department.retry]).toEqual(['质安部', undefined])
})

it('fetches no departments without a company', async () => {
  answer.mockClear()
  await loadDepartments({ options: [] }, { firm_id: '' })
  expect(answer).not.toHaveBeenCalled()
})
