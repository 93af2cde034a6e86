import { defineRecord } from '@/records/defineRecord'
import type { Filed } from '@/records/family'

/** What a project is expected to bring in or to cost. The three kinds differ by their names alone. */
export const defineBudget = (kind: 'income' | 'direct' | 'indirect', name: string) =>
  defineRecord<Filed>({
    marking: `${kind}_budget`,
    name,
    api: `/project/budget/${kind}`,
    right: `projectManagement/budget/${kind}`,

    detail: { applicant: false },
  })
