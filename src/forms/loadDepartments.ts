import { getDepartmentList } from '@/api'
import { setPidOptions } from '@/utils/trees'
import type { Choice, Values } from './types'

/** A department field offers the departments of the chosen company. On a failure it keeps what it had. */
export async function loadDepartments(department: { options?: Choice[] } | undefined, values: Values) {
  if (!department) return
  const { firm_id } = values
  const answer = await getDepartmentList({ structure: 0, firm_id, status: 1 }).catch(() => undefined)
  if (answer && values.firm_id === firm_id) department.options = setPidOptions(answer.data)
}
