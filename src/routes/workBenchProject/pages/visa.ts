import { listConstructionContracts } from '@/api'
import { defineRecord } from '@/records/defineRecord'
import type { Amount, Filed, Id } from '@/records/record'
import { contractBadge } from '@/records/states'
import { visaTypeOptions } from '@/utils/labels'
import { contractOfProject } from '../../projectFields'

interface Visa extends Filed {
  project_id: Id
  project_name: string
  visa_type: Id
  visa_code: string
  change_money: Amount
  visa_time: string
  manager_id: Id
  manager_name: Id
  owner_unit: Id
  owner_unit_name: Id
  construction_contract: Id
  construction_contract_name: Id
}

/** The newest contract of the project, as the default for a new visa. */
async function latestContract(project_id: Id): Promise<Partial<Visa>> {
  const newest = { page: 1, page_size: 1, sort: 'desc', sort_field: 'id' }
  const { list } = await listConstructionContracts({ ...newest, search_field: { project_id } })
  const [contract] = list
  return contract
    ? { construction_contract: contract.id, construction_contract_name: contract.contract_name }
    : {}
}

export default defineRecord<Visa>({
  marking: 'project_visa',
  name: '签证变更',
  api: '/project/visa',
  right: 'projectManagement/visaList',

  given: ({ project_id, project_name }) => ({ preset: { project_id, project_name } }),

  fields: {
    project_id: {
      from: 'project',
      fills: ({ id, manager_id, manager_name, owner_unit, owner_unit_name }) => [
        { manager_id, manager_name, owner_unit, owner_unit_name },
        latestContract(id),
      ],
    },
    visa_type: { options: visaTypeOptions },
    change_money: { signed: true },
    manager_id: { from: 'staff' },
    owner_unit: { from: 'owner' },
    construction_contract: { from: 'construction_contract', ...contractOfProject },
  },

  card: {
    title: 'project_name',
    badge: contractBadge,
    tags: ['visa_type'],
    rows: [
      { 签证编号: 'visa_code' },
      { 变更金额: 'change_money', 签证日期: 'visa_time' },
      { 登记人: 'creator_name' },
    ],
  },

  form: { approval: 'always' },
})
