import { listConstructionContracts, reasonOf } from '@/api'
import { toast } from '@/platform/messages'
import type { Id, Query } from '@/records/record'

/**
 * The contract that the owner of a project has made with the company, once it is approved. Without one, or when it
 * can't be asked for, what else is known of the project still counts.
 */
export async function contractOf(project_id: Id) {
  const search_field = { approve_status: 99, project_id }
  try {
    const { list } = await listConstructionContracts({ page: 1, page_size: 10, search_field })
    return list[0]
  } catch (failure) {
    toast(reasonOf(failure))
  }
}

/** A contract opens the lists of its money with itself as the first search. */
export const ofContract = ({ contract_id, contract_name }: Query) => ({
  preset: { contract_id, contract_name },
})
