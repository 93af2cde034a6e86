import { subjectReport } from '../subjects'

export default subjectReport('项目收入报表', 'pro_inc')
