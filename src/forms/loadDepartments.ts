import { getDepartmentList, getFirmTree } from '@/api'
import { setPidOptions } from '@/utils/trees'
import { pathTo } from './choices'
import type { Choice, FieldProps, Values } from './types'

/** The companies that searches and forms offer: all that there have been. */
export const listFirms = async () =>
  setPidOptions((await getFirmTree({ structure: 0, status: '' })).data ?? [])

/** Fields of a form keep apart from their label what the user reads. */
interface Department {
  options?: Choice[]
  title?: string
  props?: FieldProps
}

/**
 * A department field offers the departments of the chosen company, and lets go of one that isn't among them. On a
 * failure it keeps what it had.
 */
export async function loadDepartments(department: Department | undefined, values: Values) {
  if (!department) return
  const { firm_id } = values
  const answer = await getDepartmentList({ structure: 0, firm_id, status: 1 }).catch(() => undefined)
  if (!answer || values.firm_id !== firm_id) return
  department.options = setPidOptions(answer.data)
  if (pathTo(department.options, values.department_id).length) return
  values.department_id = ''
  const shown = department.props ?? department
  shown.title = ''
}
