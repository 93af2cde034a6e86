import { wholeList } from '@/api/records'
import { type Columns, defineReport } from '@/records/defineReport'
import type { OwnFields } from '@/records/fields'
import type { Amount, Id } from '@/records/record'
import type { RecordType } from '@/records/recordTypePages'
import type { Route } from '@/utils/pageTable'
import { searched } from './finance'

export interface Contract {
  id: Id
  contract_name: string
  contract_money: Amount
  contract_money_alter: Amount
  signer_time: string
  project_id: Id
  project_name: string
  firm_name: string
  department_name: string
  creator_name: string
}

/** A column with an amount of the contract. A tap opens `list`, filtered by the contract. */
export const behind = <T extends Contract>(money: keyof T & string, list: Route) => ({
  money,
  opens: ({ id, contract_name }: T) => [list, { contract_id: id, contract_name }] as const,
})

interface Own<T> {
  title: string
  kind: 'build_con' | 'buyer_con'
  marking: RecordType
  search: OwnFields<T>
  /** Columns after the name of the contract. Those of `columns` come after its amount. */
  described?: Columns<T>
  columns: Columns<T>
}

/** A report about approved and signed contracts, with their payments and invoices. */
export const contractReport = <T extends Contract>({
  title,
  kind,
  marking,
  search,
  described,
  columns,
}: Own<T>) =>
  defineReport<T>({
    title,
    url: `/finance/report/finance/${kind}/list`,
    body: { ...wholeList, approve_status: '99', signer_status: '1' },
    search: {
      contract_name: { title: '合同名称' },
      ...search,
      time: { title: '签订日期', kind: 'dateRange' },
    },
    columns: {
      合同名称: { text: 'contract_name', opens: ({ id }) => [marking, id] },
      ...described,
      合同金额: { money: 'contract_money' },
      变更后金额: { money: 'contract_money_alter' },
      ...columns,
      签订日期: 'signer_time',
      项目名称: { text: 'project_name', opens: ({ project_id }) => ['project_list', project_id] },
      所属公司: 'firm_name',
      部门: 'department_name',
      申请人: 'creator_name',
    },
    total: '合同名称',
  })

export const placed = {
  firm_id: searched.firm_id,
  project_id: { title: '项目名称', from: 'project' },
} as const
