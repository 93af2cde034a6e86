import { getDepartmentList, getFirmTree } from '@/api'
import { setPidOptions } from '@/utils/trees'
import { offerLater } from './offerLater'
import type { Choice, FieldProps, Values } from './types'

/** The companies that searches and forms offer, including inactive ones. */
export const listFirms = async () => setPidOptions((await getFirmTree({ structure: 0, status: '' })).data)

/** A department field. In a form, `retry` is one of its `props`; in a search, it is next to `options`. */
interface Department {
  options?: Choice[]
  retry?: FieldProps['retry']
  props?: FieldProps
}

/** Fetches the departments of the chosen company as options of the department field. The field keeps its value. */
export async function loadDepartments(department: Department | undefined, values: Values) {
  const { firm_id } = values
  if (!department || !firm_id) return
  await offerLater(department.props ?? department, async () => {
    const { data } = await getDepartmentList({ structure: 0, firm_id, status: 1 })
    if (values.firm_id === firm_id) department.options = setPidOptions(data)
  })()
}
