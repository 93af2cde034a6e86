import { getDepartmentList, getFirmTree } from '@/api'
import { setPidOptions } from '@/utils/trees'
import { offerLater } from './offerLater'
import type { Choice, FieldProps, Values } from './types'

/** The companies that searches and forms offer: all that there have been. */
export const listFirms = async () => setPidOptions((await getFirmTree({ structure: 0, status: '' })).data)

/** A field of a form keeps `retry` among its `props`, a field of a search beside its options. */
interface Department {
  options?: Choice[]
  retry?: FieldProps['retry']
  props?: FieldProps
}

/** A department field offers the departments of the chosen company. What was chosen before stays. */
export async function loadDepartments(department: Department | undefined, values: Values) {
  const { firm_id } = values
  if (!department || !firm_id) return
  await offerLater(department.props ?? department, async () => {
    const { data } = await getDepartmentList({ structure: 0, firm_id, status: 1 })
    if (values.firm_id === firm_id) department.options = setPidOptions(data)
  })()
}
