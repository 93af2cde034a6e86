import { advanceReport } from '../finance'

export default advanceReport('项目备用金管理表', 'pro_imp')
