import { advanceReport } from '../finance'

export default advanceReport('备用金申请人管理表', 'cre_imp')
