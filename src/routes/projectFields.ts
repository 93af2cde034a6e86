import type { Fields } from '@/records/fields'
import type { Filed, Id } from '@/records/record'

/** For pickers that list the records of a project. The user has to choose the project first. */
export const ofProject = {
  needs: { project_id: '请先选择项目' },
  query: ({ project_id }: { project_id: Id }) => ({ project_id }),
}

/** The same for contracts, whose pickers expect the project as `project`. */
export const contractOfProject = {
  needs: ofProject.needs,
  query: ({ project_id }: { project_id: Id }) => ({ project: project_id }),
}

/** Work or goods that a supplier provides for a project under a contract. */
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
/** The supplier, filled in from the contract. 0 is sent if there is no contract. */
export const supplierOfContract = { ...contractFields.supplier, fixed: true, value: 0 } as const
