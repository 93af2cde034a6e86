import { listConstructionContracts, reasonOf } from '@/api'
import { toast } from '@/platform/messages'
import type { Id, Query } from '@/records/record'

/** The approved contract with the owner of a project. Undefined if there is none, or if it can't be loaded. */
export async function contractOf(project_id: Id) {
  const search_field = { approve_status: 99, project_id }
  try {
    const { list } = await listConstructionContracts({ page: 1, page_size: 10, search_field })
    return list[0]
  } catch (failure) {
    toast(reasonOf(failure))
  }
}

/** For a list that was opened from a contract: it starts with a search for this contract. */
export const ofContract = ({ contract_id, contract_name }: Query) => ({
  preset: { contract_id, contract_name },
})
