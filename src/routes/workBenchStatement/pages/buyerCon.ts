import type { Amount, Id } from '@/records/record'
import { labelOf, optionsOf, procurementTypeLabels } from '@/utils/labels'
import { behind, type Contract, contractReport, placed } from '../contracts'

interface Procurement extends Contract {
  contract_type: Id
  apply_money: Amount
  pay_money: Amount
  not_pay_money: Amount
  rece_invc: Amount
  not_rece_invc: Amount
  supplier: Id
  supplier_name: string
}

const payments = 'workFinance/pages/projectPay/index'
const invoices = 'workFinance/pages/invoiceReceive/index'

export default contractReport<Procurement>({
  title: '采购合同报表',
  kind: 'buyer_con',
  marking: 'procurement_contract',
  search: {
    contract_type: { title: '合同类型', options: optionsOf(procurementTypeLabels) },
    ...placed,
    supplier: { title: '供应商', from: 'supplier' },
  },
  described: {
    合同类型: ({ contract_type }) => labelOf({ ...procurementTypeLabels, 3: '劳务分包' }, contract_type),
  },
  columns: {
    已申请付款金额: behind('apply_money', payments),
    已支付金额: behind('pay_money', payments),
    未支付金额: behind('not_pay_money', payments),
    已收票金额: behind('rece_invc', invoices),
    已支付未收票金额: behind('not_rece_invc', invoices),
    供应商: {
      text: 'supplier_name',
      opens: ({ supplier }) => ['basicInfo_relationalCompany_list1', supplier],
    },
  },
})
