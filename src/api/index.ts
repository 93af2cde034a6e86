import { requestApi } from './request'

export { type ApiResult, mayRetry, readApi, reasonOf, requestApi } from './request'

/** One function for each endpoint that pages of several modules share. The body goes out as it is given. */
const post =
  (url: string, repeatable = false) =>
  (data: object = {}) =>
    requestApi({ url, method: 'POST', data, repeatable })
const read = (url: string) => post(url, true)

export const listMenus = read('/system/menu/list')
export const getTableSetting = read('/system/table_setting/get_set')
export const getFormSetting = read('/system/form_setting/get_from_set')
export const getFirmTree = read('/system/organize/firm')
export const getDepartmentList = read('/system/organize/department')

export const listProjects = read('/project/project/list')
export const listConstructionContracts = read('/project/construction/contract/list')
export const listProjectTypes = read('/basics/project_type/list')
export const listTenderTypes = read('/basics/tender_type/list')
export const listCertificateTypes = read('/basics/certificate_type/list')
export const listPayTypes = read('/basics/pay_type/list')
export const listTaxRates = read('/basics/tax_rate_type/list')
export const listOtherIncomeSubjects = read('/basics/other_inc_subject_type/list')
export const listProjectIncomeSubjects = read('/basics/pro_inc_subject_type/list')
export const listProjectExpenseSubjects = read('/basics/pro_exp_subject_type/list')
export const listOtherExpenseSubjects = read('/basics/other_exp_subject_type/list')

export const approveProcess = post('/system/process/approve')
export const sendBackProcess = post('/system/process/back_approve')
export const handOverProcess = post('/system/process/hand_over')
export const preSignProcess = post('/system/process/pre_sign')
export const afterSignProcess = post('/system/process/aft_sign')
export const recallApproval = post('/system/process/recall_approve')
export const discussProcess = post('/system/process/discuss')
