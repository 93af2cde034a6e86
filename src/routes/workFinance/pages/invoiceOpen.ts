import { defineRecord } from '@/records/defineRecord'
import { type Amount, type Attachment, company, type Filed, type Id } from '@/records/record'
import { approvalBadge, approved } from '@/records/states'
import { invoiceOpenStatusLabels, invoiceTypeLabels, optionsOf } from '@/utils/labels'
import { difference } from '@/utils/money'
import { contractOf, ofContract } from '../contracts'
import { type InvoiceItem, invoiceTitle } from '../invoices'

interface OpenInvoice extends Filed {
  status: number
  project_id: Id
  project_name: string
  contract_id: Id
  contract_name: string
  invoice_type: Id
  contract_money: Amount
  open_invoice_money: Amount
  no_open_invoice_money: Amount
  invoice_money: Amount
  invoice_tax: Amount
  remark: string
  invoice_title: Id
  invoice_title_name: string
  taxpayer_number: string
  bank: string
  bank_account: string
  address: string
  phone: string
  attachment_id: string
  invoice_time: string
  principal: Id
  principal_name: string
  issue_attachment_id: string
  issue_attachment_list: Attachment[]
  invoice_item: InvoiceItem[]
}

function notInvoiced({ contract_money, open_invoice_money }: OpenInvoice) {
  const money = difference(contract_money, open_invoice_money)
  return Number(money) ? money : 0
}

const title = {
  taxpayer_number: { title: '纳税人识别号' },
  bank: { title: '开户行' },
  bank_account: { title: '账户/账号' },
  address: { title: '地址' },
  phone: { title: '电话' },
}

export default defineRecord<OpenInvoice>({
  marking: 'open_invoice',
  name: '开票',
  api: '/finance/open_invoice',
  right: 'financeManagement/invoice/open',

  given: ofContract,
  computed: { no_open_invoice_money: notInvoiced },

  fields: {
    project_id: {
      from: 'project',
      clears: ['contract_id', 'contract_money', 'open_invoice_money'],
      async fills({ id }) {
        const contract = await contractOf(id)
        if (!contract) return {}
        const { contract_name, contract_money, open_invoice_money } = contract
        return { contract_id: contract.id, contract_name, contract_money, open_invoice_money }
      },
    },
    contract_id: { from: 'construction_contract', fixed: true },
    invoice_type: { options: optionsOf(invoiceTypeLabels, String) },
    invoice_title: {
      from: 'payer',
      fills: {
        taxpayer_number: 'tax_num',
        bank: 'bank_name',
        bank_account: 'bank_account',
        address: 'address',
        phone: 'phone',
      },
    },
    status: { options: optionsOf(invoiceOpenStatusLabels) },
  },

  card: {
    title: invoiceTitle,
    badge: approvalBadge,
    rows: [
      { 项目名称: 'project_id' },
      { 合同名称: 'contract_id' },
      { '开票申请金额(元)': ({ invoice_money }) => (Number(invoice_money) ? invoice_money : '') },
      { 开票状态: 'status', 开票经手人: 'principal_name' },
      { 申请人: 'creator_name', 开票日期: 'invoice_time' },
      { 所属公司: company },
      { 申请时间: 'createtime' },
    ],
  },

  form: {
    fields: {
      project_id: { title: '项目名称', required: true },
      contract_id: { title: '施工合同', required: true },
      invoice_type: { title: '发票类型', kind: 'radio', value: '1' },
      contract_money: { title: '合同总金额(元)', kind: 'disabledInput', value: '0.00' },
      open_invoice_money: { title: '已开票金额(元)', kind: 'disabledInput', value: '0.00' },
      no_open_invoice_money: { title: '未开票金额(元)', kind: 'disabledInput', value: '0.00' },
      invoice_money: { title: '开票申请金额(元)', kind: 'inputNumber', value: '0' },
      invoice_tax: { title: '开票税率(%)', kind: 'inputNumber', value: '0' },
      remark: { title: '开票信息及其他备注', kind: 'textarea' },
      invoice_title: { title: '抬头', required: true },
      ...title,
      attachment_id: { title: '附件', kind: 'CustomFileUpload' },
    },
    computed: { no_open_invoice_money: notInvoiced },
    mistake: ({ contract_id }) => !contract_id && '请输入施工合同：没有找到该项目审批通过的施工合同',
  },

  detail: {
    fields: {
      invoice_type: { title: '发票类型' },
      project_id: { title: '项目名称' },
      contract_id: { title: '施工合同' },
      invoice_money: { title: '开票申请金额(元)' },
      invoice_tax: { title: '开票税率(%)' },
      remark: { title: '开票信息及其他备注', kind: 'textarea' },
      invoice_title: { title: '抬头' },
      ...title,
      invoice_time: { title: '开票日期' },
      principal: { title: '开票经手人' },
      attachment_id: { title: '开票申请附件', kind: 'CustomFileUpload' },
      issue_attachment_id: { title: '开票登记附件', kind: 'CustomFileUpload' },
    },
    below: () => import('./invoiceOpen/Issued.vue'),
    buttons: [
      {
        text: '开票登记',
        right: 'financeManagement/invoice/open/register',
        when: approved({ status: 0 }),
        opens: 'workFinance/pages/invoiceOpen/components/register',
      },
    ],
  },
})
