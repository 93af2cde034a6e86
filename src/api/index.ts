import { readPage } from './records'
import { requestApi } from './request'

export { type ApiResult, changeCount, mayRetry, readApi, reasonOf, requestApi } from './request'

/** Makes the function for an endpoint that only reads. */
const read =
  (url: string) =>
  (data: object = {}) =>
    requestApi({ url, method: 'POST', data, repeatable: true })
// biome-ignore lint/suspicious/noExplicitAny: what the records hold depends on the call
const list = (url: string) => (data: object) => readPage<any>(url, data)

export const listMenus = read('/system/menu/list')
export const getTableSetting = read('/system/table_setting/get_set')
export const getFormSetting = read('/system/form_setting/get_from_set')
export const getFirmTree = read('/system/organize/firm')
export const getDepartmentList = read('/system/organize/department')

export const listProjects = list('/project/project/list')
export const listConstructionContracts = list('/project/construction/contract/list')
export const listTenderTypes = list('/basics/tender_type/list')
export const listCertificateTypes = list('/basics/certificate_type/list')
export const listTaxRates = list('/basics/tax_rate_type/list')
