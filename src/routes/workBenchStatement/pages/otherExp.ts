import { subjectReport } from '../subjects'

export default subjectReport('其他支出报表', 'other_exp')
