import type { Amount, Id } from '@/records/record'
import { behind, type Contract, contractReport, placed } from '../contracts'

interface Construction extends Contract {
  visa_money: Amount
  rece_money: Amount
  not_rece_money: Amount
  open_invc: Amount
  not_open_invc: Amount
  partya_unit: Id
  partya_unit_name: string
}

const receipts = 'workFinance/pages/projectReceipt/index'
const invoices = 'workFinance/pages/invoiceOpen/index'

export default contractReport<Construction>({
  title: '施工合同报表',
  kind: 'build_con',
  marking: 'construction_contract',
  search: { ...placed, partya_unit: { title: '甲方企业名称', from: 'owner' } },
  columns: {
    签证金额: {
      money: 'visa_money',
      opens: ({ project_id, project_name }) => [
        'workBenchProject/pages/visa/index',
        { project_id, project_name },
      ],
    },
    已收工程款: behind('rece_money', receipts),
    未收工程款: behind('not_rece_money', receipts),
    已开票金额: behind('open_invc', invoices),
    已收款未开票金额: behind('not_open_invc', invoices),
    '发包方【建设单位】': {
      text: 'partya_unit_name',
      opens: ({ partya_unit }) => ['basicInfo_relationalCompany_list1', partya_unit],
    },
  },
})
