import { defineRecord } from '@/records/defineRecord'
import type { OwnFields } from '@/records/fields'
import type { Amount, Filed, Id } from '@/records/record'
import { contractBadge } from '@/records/states'
import { yuan } from '@/utils/money'

interface Supplement extends Filed {
  project_id: Id
  project_name: string
  contract_name: string
  partya_unit_name: string
  operator_man: Id
  operator_man_name: string
  signer_time: string
  remark: string
  attachment_id: string
}

interface Wording {
  marking: 'construction_contract_replenish' | 'procurement_contract_alter'
  name: string
  api: string
  right: string
  titles: { list: string; form: string; approval: string }
  pages: { list: string; form: string }
  /** The type of the contract that is changed. */
  contract: 'construction_contract' | 'procurement_contract'
  /** The prefix of the field names. */
  prefix: 'replenish' | 'alter'
  labels: { name: string; money: string; operator: string; content: string }
  /** Shows the other party of the contract. */
  party?: OwnFields<Supplement>
}

/** Declares changes to the amount and terms of an approved contract. They can't be moved to another contract. */
export function defineSupplement({ marking, prefix, contract, labels, party, ...wording }: Wording) {
  type Named = Supplement & Record<`${typeof prefix}_contract_name` | `${typeof prefix}_money`, Amount>
  const name = `${prefix}_contract_name` as const
  const money = `${prefix}_money` as const

  const own = {
    [name]: { title: labels.name, required: true },
    [money]: { title: labels.money, kind: 'inputNumber', required: true, signed: true },
    operator_man: { title: labels.operator, kind: 'userNameSelect' },
    signer_time: { title: '签订日期', kind: 'datePicker' },
    [`${prefix}_content`]: { title: labels.content, kind: 'textarea' },
    remark: { title: '备注', kind: 'textarea' },
    attachment_id: { title: '附件', kind: 'CustomFileUpload' },
  } as OwnFields<Named>

  return defineRecord<Named>({
    ...wording,
    marking,

    given: ({ projectId, id, contractId, routetype }) => ({
      filter: { project_id: projectId, [`${contract}_id`]: id },
      // `contractId` is only in the query of the form.
      body: { project_id: contractId && projectId, [`${contract}_id`]: contractId },
      adds: { projectId, contractId: id },
      ...(routetype === 'approve' && { back: 2 }),
    }),

    card: {
      title: name,
      badge: contractBadge,
      rows: [
        { 项目名称: 'project_name' },
        { 登记人: 'creator_name', 合同金额: record => yuan(record[money]) },
        { 签订人: 'operator_man_name', 签订日期: 'signer_time' },
        { 登记时间: 'createtime' },
      ],
    },

    form: { fields: own, approval: 'always', approvalOf: contract },

    detail: {
      fields: {
        contract_name: { title: '主合同名称', required: true },
        project_name: { title: '项目名称', required: true },
        ...party,
        ...own,
      },
    },
  })
}
