import type { Fields } from '@/records/fields'
import type { Filed, Id } from '@/records/record'

/** What belongs to a project is chosen when the project is known. */
export const ofProject = {
  needs: { project_id: '请先选择项目' },
  query: ({ project_id }: { project_id: Id }) => ({ project_id }),
}

/** The pickers of contracts call the project otherwise. */
export const contractOfProject = {
  needs: ofProject.needs,
  query: ({ project_id }: { project_id: Id }) => ({ project: project_id }),
}

/** Something that a supplier does for a project, and the contract that he does it under. */
export interface Contracted extends Filed {
  project_id: Id
  procurement_contract_id: Id
  supplier: Id
}
export const contractFields = {
  project_id: { from: 'project' },
  procurement_contract_id: {
    from: 'procurement_contract',
    ...contractOfProject,
    needs: { project_id: '请先选择项目！' },
    fills: { supplier: 'supplier' },
  },
  supplier: { from: 'supplier' },
} as const satisfies Fields<Contracted>
/** The supplier, where it follows from the contract. Without a contract 0 is sent. */
export const supplierOfContract = { ...contractFields.supplier, fixed: true, value: 0 } as const
