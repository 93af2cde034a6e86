import { type Hears, openPage } from '@/platform/pages'
import type { Route } from '@/utils/pageTable'

export interface RecordTypePage {
  /** The title of the page. */
  name: string
  /** Empty when the type has no page. */
  path: Route | ''
  /** The folder of the type's declaration, if its page is shared with other types. */
  folder?: string
}

/** Types that share a page. The fields of `examined` ones come from the server, those of `listed` ones from the app. */
const examined = (name: string, folder: string) =>
  ({ name, path: 'subPages/pages/detail/examine-detail', folder }) as const
const listed = (name: string, folder: string) =>
  ({ name, path: 'subPages/pages/detail/detail', folder }) as const

/** The detail page of each record type. */
export const recordTypePages = {
  project_receipt: { name: '项目收款详情', path: 'workFinance/pages/projectReceipt/look' },
  project_reimburse_pay: { name: '项目费用报销详情', path: 'workFinance/pages/projectReimbursePay/look' },
  receivable_receipt: { name: '应收登记详情', path: 'workFinance/pages/receivableReceipt/look' },
  project_pay: { name: '项目付款详情', path: 'workFinance/pages/projectPay/look' },
  project_list: examined('项目立项详情', 'workBenchProject/pages/project'),
  progress_write: { name: '进度填报查看', path: 'workBenchProgress/pages/progress-write/look' },
  progress_total: { name: '总进度计划详情', path: 'workBenchProgress/pages/progressTotal/look' },
  procurement_contract_alter: listed('采购合同变更合同详情', 'workBenchProject/pages/procurement'),
  procurement_contract: examined('采购合同详情', 'workBenchProject/pages/procurement'),
  pro_inc_exp_total: { name: '项目收支汇总', path: '' },
  outer_business: { name: '外经证详情', path: 'workFinance/pages/invoiceOuter/look' },
  open_invoice: { name: '开票详情', path: 'workFinance/pages/invoiceOpen/look' },
  office_goods_put: { name: '登记入库详情', path: 'workBenchOawork/pages/officeGoodsPut/look' },
  office_goods_pull: { name: '物品领用详情', path: 'workBenchOawork/pages/officeGoodsPull/look' },
  office_goods_list: { name: '物品详情', path: 'workBenchOawork/pages/officeGoodsList/look' },
  office_goods_buy: { name: '采购申请详情', path: 'workBenchOawork/pages/officeGoodsBuy/look' },
  margin_return: { name: '保证金返还详情', path: 'workFinance/pages/marginReturn/look' },
  margin_receive: { name: '保证金收取详情', path: 'workFinance/pages/marginReceive/look' },
  margin_letter_receive: { name: '保函费收取详情', path: 'workFinance/pages/letterReceive/look' },
  margin_letter: { name: '保函开具详情', path: 'workFinance/pages/marginLetter/look' },
  margin_give: { name: '保证金缴纳详情', path: 'workFinance/pages/marginGive/look' },
  license_record: { name: '备案信息详情', path: 'workBenchTender/pages/filingInformation/look' },
  license_info: examined('证照详情', 'workBenchLicense/pages/licenseList'),
  insourcing_protocol: examined('内包协议详情', 'workBenchProject/pages/protocol'),
  inform_notice: { name: '通知公告', path: 'workBenchOawork/pages/inform/detail' },
  indirect_budget: examined('间接预算详情', 'workBenchProject/pages/indirect'),
  income_budget: examined('收入预算详情', 'workBenchProject/pages/income'),
  imprest_refund: { name: '备用金还款详情', path: 'workFinance/pages/imprestRefund/look' },
  imprest_apply: { name: '备用金申请详情', path: 'workFinance/pages/imprestApply/look' },
  history_receipt: { name: '资金调配详情', path: 'workFinance/pages/projectBoard/look' },
  history_payment: { name: '历史付款', path: 'workFinance/pages/projectBoard/look' },
  firm_reimburse_pay: { name: '公司费用报销详情', path: 'workFinance/pages/firmReimbursePay/look' },
  firm_account_deploy: { name: '资金调拨详情', path: 'workFinance/pages/deploy/look' },
  firm_account: { name: '资金账户详情', path: 'workFinance/pages/account/look' },
  everyday_receipt: { name: '日常收款详情', path: 'workFinance/pages/everydayReceipt/look' },
  everyday_pay: { name: '日常付款详情', path: 'workFinance/pages/everydayPay/look' },
  direct_budget: examined('直接预算详情', 'workBenchProject/pages/direct'),
  deduct_money: { name: '扣款详情', path: 'workFinance/pages/projectBoard/look' },
  custom_system_user: { name: '未知', path: '' },
  construction_contract_replenish: listed('施工合同协议补充详情', 'workBenchProject/pages/construction'),
  construction_contract: examined('施工合同详情', 'workBenchProject/pages/construction'),
  certificate_inquire: { name: '未知', path: '' },
  certificate_info: { name: '证书详情', path: 'workBenchLicense/pages/certificateList/look' },
  certificate_apply: examined('用证详情', 'workBenchLicense/pages/licenseApply'),
  car_list: { name: '车辆详情', path: 'workBenchOawork/pages/car/look' },
  car_driver: { name: '驾驶员详情', path: 'workBenchOawork/pages/driver/look' },
  car_apply: { name: '用车申请详情', path: 'workBenchOawork/pages/apply/look' },
  seal_info: { name: '印章详情', path: 'workBenchOawork/pages/sealInfo/look' },
  seal_apply: { name: '盖章申请详情', path: 'workBenchOawork/pages/sealApply/look' },
  seal_lend: { name: '借出与归还', path: '' },
  talents_recruit: examined('人才招聘详情', 'workBenchOawork/pages/recruit'),
  progress_son: { name: '计划明细详情', path: 'workBenchProgress/pages/progressTotal/detail-look' },
  staff_overtime: examined('加班申请详情', 'workBenchOawork/pages/staff'),
  staff_leave: examined('请假申请详情', 'workBenchOawork/pages/staff'),
  staff_erase_leave: examined('销假申请详情', 'workBenchOawork/pages/staff'),
  staff_evection: examined('出差申请详情', 'workBenchOawork/pages/staff'),
  progress_total_detail: { name: '计划明细详情', path: 'workBenchProgress/pages/progressTotal/detail-look' },
  subletting_progress: { name: '进度款申报详情', path: 'workBenchOnSite/pages/subletting/progress/look' },
  subletting_completion: { name: '完工结算详情', path: 'workBenchOnSite/pages/subletting/completion/look' },
  subletting_labour: { name: '零星劳务单详情', path: 'workBenchOnSite/pages/subletting/labour/look' },
  lease_register: { name: '进场登记详情', path: 'workBenchOnSite/pages/lease/register/look' },
  lease_inOut: { name: '进出场详情', path: 'workBenchOnSite/pages/lease/inout/look' },
  lease_clearing: { name: '租赁结算详情', path: 'workBenchOnSite/pages/lease/clearing/look' },
  lease_temporary: { name: '临时机械登记详情', path: 'workBenchOnSite/pages/lease/temporary/look' },
  quality_inspect: { name: '质量巡检详情', path: 'workBenchOnSite/pages/quality/inspect/look' },
  quality_rectify: { name: '质量整改通知查看', path: 'workBenchOnSite/pages/quality/rectify/look' },
  safety_inspect: { name: '安全巡检详情', path: 'workBenchOnSite/pages/safety/inspect/look' },
  safety_rectify: { name: '安全整改通知查看', path: 'workBenchOnSite/pages/safety/rectify/look' },
  basics_material: { name: '物资基础库查看', path: 'workBenchBasics/pages/materials/look' },
  material_plan: { name: '材料计划详情', path: 'workBenchOnSite/pages/material/plan/look' },
  material_brauch: { name: '需用申请详情', path: 'workBenchOnSite/pages/material/brauch/look' },
  material_enquiry: { name: '采购询价详情', path: 'workBenchOnSite/pages/material/enquiry/look' },
  material_buy: { name: '采购单详情', path: 'workBenchOnSite/pages/material/buy/look' },
  material_put: { name: '入库详情', path: 'workBenchOnSite/pages/material/put/look' },
  material_refund_stock: { name: '退库详情', path: 'workBenchOnSite/pages/material/refund_stock/look' },
  material_out: { name: '出库详情', path: 'workBenchOnSite/pages/material/out/look' },
  material_refund_goods: { name: '退货详情', path: 'workBenchOnSite/pages/material/refund_goods/look' },
  material_clearing: { name: '结算详情', path: 'workBenchOnSite/pages/material/clearing/look' },
  material_check: { name: '盘点详情', path: 'workBenchOnSite/pages/material/check/look' },
  material_allot: { name: '调拨详情', path: 'workBenchOnSite/pages/material/allot/look' },
  material_initial: { name: '期初详情', path: 'workBenchOnSite/pages/material/initial/look' },
  labour_team: { name: '班组详情', path: 'workBenchLabourservice/pages/team/look' },
  labour_roster: { name: '工人花名册查看', path: 'workBenchLabourservice/pages/roster/look' },
  labour_project_team: { name: '项目班组详情', path: 'workBenchLabourservice/pages/project_team/look' },
  labour_project_roster: { name: '项目花名册详情', path: 'workBenchLabourservice/pages/project_roster/look' },
  labour_register: { name: '用工登记详情', path: 'workBenchLabourservice/pages/register/look' },
  labour_payment: { name: '劳务付款详情', path: 'workBenchLabourservice/pages/payment/look' },
  tender_update: { name: '投标修订详情', path: 'workBenchTender/pages/update-tender/look' },
  project_update: { name: '项目修订详情', path: 'workBenchProject/pages/update-project/look' },
  tender_project: { name: '投标立项详情', path: 'workBenchTender/pages/tenderProject/look' },
  tender_enroll: { name: '投标报名详情', path: 'workBenchTender/pages/tenderEnroll/look' },
  tender_enroll_money: { name: '报名费缴纳详情', path: 'workBenchTender/pages/enroll-money/look' },
  tender_enroll_receive: { name: '报名费收取详情', path: 'workFinance/pages/enrollReceive/look' },
  tender_open: { name: '开标登记详情', path: 'workBenchTender/pages/open_bid/look' },
  project_visa: examined('签证变更详情', 'workBenchProject/pages/visa'),
  receive_invoice: { name: '收票详情', path: 'workFinance/pages/invoiceReceive/look' },
  tender_open_money: { name: '开标费用结算详情', path: 'workFinance/pages/bidMoney/look' },
  basicInfo_relationalCompany_list1: listed('供应商详情', 'workBenchBasics/pages/btype'),
  project_monitoring: { name: '现场监控详情', path: 'workBenchProject/pages/site/look' },
  construction_log: { name: '施工日志详情', path: 'workBenchProject/pages/project-construction/look' },
  staff_salary: examined('工资表登记详情', 'workBenchOawork/pages/staffSalary'),
  salary_slip: { name: '工资条确认', path: 'workBenchOawork/pages/staffSalary/confirm' },
  salary_clearing: { name: '工资结算详情', path: 'workFinance/pages/salaryClearing/look' },
  admin_user: listed('人员档案详情', 'workBenchOawork/pages/admin'),
  admin_sign: listed('员工合同详情', 'workBenchOawork/pages/adminSign'),
  custom_certificate_account: listed('证书账号详情', 'workBenchLicense/pages/certAccount'),
} as const satisfies Record<string, RecordTypePage>

export type RecordType = keyof typeof recordTypePages
/** Accepts any marking, since the server can have types that the app doesn't know. */
export const pageOfType = (marking = ''): RecordTypePage | undefined =>
  (recordTypePages as Partial<Record<string, RecordTypePage>>)[marking]

/** Opens a record; does nothing without an id, or when its type has no page. */
export function openRecordDetail(marking?: string, id?: number | string | null, hears: Hears = {}) {
  const page = pageOfType(marking)
  if (id && id !== '0' && page?.path) openPage(page.path, { id, marking, title: page.name }, hears)
}
