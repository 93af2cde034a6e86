import { getDepartmentList, getFirmTree, reasonOf } from '@/api'
import { toast } from '@/platform/messages'
import { setPidOptions } from '@/utils/trees'
import { pathTo } from './choices'
import type { Choice, FieldProps, Values } from './types'

/** The companies that searches and forms offer: all that there have been. */
export const listFirms = async () => setPidOptions((await getFirmTree({ structure: 0, status: '' })).data)

/** Fields of a form keep apart from their label what the user reads. */
interface Department {
  options?: Choice[]
  title?: string
  retry?: FieldProps['retry']
  props?: FieldProps
}

/**
 * A department field offers the departments of the chosen company. One of another company is gone at once: until they have
 * arrived, or should they not, it would still count.
 */
export async function loadDepartments(department: Department | undefined, values: Values) {
  if (!department) return
  const shown = department.props ?? department
  const { firm_id, department_id } = values
  const { title } = shown
  const write = (id: unknown, name = '') => {
    values.department_id = id
    shown.title = name
  }
  write('')
  department.options = []
  delete shown.retry
  try {
    const { data } = await getDepartmentList({ structure: 0, firm_id, status: 1 })
    if (values.firm_id !== firm_id) return
    department.options = setPidOptions(data)
    if (!values.department_id && pathTo(department.options, department_id).length) write(department_id, title)
  } catch (failure) {
    if (values.firm_id === firm_id) shown.retry = () => loadDepartments(department, values)
    toast(reasonOf(failure))
  }
}
