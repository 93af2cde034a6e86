import type { Card } from '@/records/family'
import type { AnyFields } from '@/records/fields'
import type { AnyRecord } from '@/records/record'
import type { RecordType } from '@/records/recordTypePages'
import { stateField } from '@/records/states'
import { labelOf, marginPayStatusLabels, visaTypeOptions } from '@/utils/labels'
import { yuan } from '@/utils/money'

export interface Process {
  api: string
  marking: RecordType
  card: Partial<Card<AnyRecord>> & Pick<Card<AnyRecord>, 'rows'>
  fields?: AnyFields
}

/** The types of records that the board of a project lists. */
export const processes = {
  施工合同: {
    api: '/project/construction/contract',
    marking: 'construction_contract',
    card: {
      title: 'contract_name',
      rows: [
        { '发包方(甲方)': 'partya_unit_name' },
        { '承包(乙方)': 'partyb_signer_name' },
        { 申请人: 'creator_name', 合同金额: contract => yuan(contract.contract_money) },
        { '': 'createtime' },
      ],
    },
  },
  采购合同: {
    api: '/project/procurement/contract',
    marking: 'procurement_contract',
    card: {
      title: 'contract_name',
      tags: ['contract_type', 'signer_status'],
      rows: [
        { 供应商: 'supplier_name' },
        { 申请人: 'creator_name', 金额: contract => yuan(contract.contract_money_alter) },
        { '': 'createtime' },
      ],
    },
    fields: {
      contract_type: stateField('contract_type', {
        1: { text: '材料', color: '#E6A23C' },
        2: { text: '租赁', color: '#409EFF' },
        3: { text: '劳务分包', color: '#909399' },
        4: { text: '其他', color: '#f00' },
      }),
      signer_status: stateField('signer_status', {
        0: { text: '未签订', color: '#f89207' },
        1: { text: '已签订', color: '#01aa3f' },
      }),
    },
  },
  保证金缴纳: {
    api: '/finance/margin_give',
    marking: 'margin_give',
    card: {
      title: 'title',
      rows: [
        { 申请人: 'creator_name', 支付方式: 'pay_type_name' },
        {
          申请金额: deposit => yuan(deposit.margin_money),
          状态: deposit => labelOf(marginPayStatusLabels, deposit.status),
        },
      ],
    },
  },
  保函: {
    api: '/finance/margin_letter',
    marking: 'margin_letter',
    card: {
      rows: [
        { 保函类别: 'funds_type_name' },
        { 申请人: 'creator_name', 申请时间: 'createtime' },
        { 状态: letter => labelOf(marginPayStatusLabels, letter.status) },
        {
          保函金额: letter => yuan(letter.margin_money),
          手续费: letter => yuan(letter.procedure_money),
        },
      ],
    },
  },
  盖章申请: {
    api: '/oawork/seal_apply',
    marking: 'seal_apply',
    card: {
      title: 'project_notice',
      rows: [
        { 申请人: 'creator_name', 申请时间: 'createtime' },
        { 用途: 'matter' },
        { 盖章状态: 'sealing_status' },
      ],
    },
    fields: {
      sealing_status: stateField('sealing_status', {
        0: { text: '未盖章', color: '#F89207' },
        1: { text: '已盖章', color: '#01AA3F' },
      }),
    },
  },
  签证记录: {
    api: '/project/visa',
    marking: 'project_visa',
    card: {
      rows: [
        { 编号: 'visa_code', 签证类型: visa => labelOf(visaTypeOptions, visa.visa_type) },
        { 申请人: 'creator_name', 签证日期: 'visa_time' },
        { 变更总金额: visa => yuan(visa.change_money || 0) },
      ],
    },
  },
} satisfies { [name: string]: Process }
