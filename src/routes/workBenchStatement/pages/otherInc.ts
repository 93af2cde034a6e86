import { subjectReport } from '../subjects'

export default subjectReport('其他收入报表', 'other_inc')
