import { subjectReport } from '../subjects'

export default subjectReport('项目支出报表', 'pro_exp')
