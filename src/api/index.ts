import { requestApi } from './request'

export { type ApiResult, mayRetry, readApi, reasonOf, requestApi } from './request'

/** One function for each endpoint that pages of several modules share. The body goes out as it is given. */
const post =
  (url: string) =>
  (data: object = {}) =>
    requestApi({ url, method: 'POST', data })

export const listMenus = post('/system/menu/list')
export const getTableSetting = post('/system/table_setting/get_set')
export const getFormSetting = post('/system/form_setting/get_from_set')
export const getFirmTree = post('/system/organize/firm')
export const getDepartmentList = post('/system/organize/department')

export const listProjects = post('/project/project/list')
export const listConstructionContracts = post('/project/construction/contract/list')
export const listProjectTypes = post('/basics/project_type/list')
export const listTenderTypes = post('/basics/tender_type/list')
export const listCertificateTypes = post('/basics/certificate_type/list')
export const listPayTypes = post('/basics/pay_type/list')
export const listTaxRates = post('/basics/tax_rate_type/list')
export const listOtherIncomeSubjects = post('/basics/other_inc_subject_type/list')
export const listProjectIncomeSubjects = post('/basics/pro_inc_subject_type/list')
export const listProjectExpenseSubjects = post('/basics/pro_exp_subject_type/list')
export const listOtherExpenseSubjects = post('/basics/other_exp_subject_type/list')

export const approveProcess = post('/system/process/approve')
export const sendBackProcess = post('/system/process/back_approve')
export const handOverProcess = post('/system/process/hand_over')
export const preSignProcess = post('/system/process/pre_sign')
export const afterSignProcess = post('/system/process/aft_sign')
export const recallApproval = post('/system/process/recall_approve')
export const discussProcess = post('/system/process/discuss')
