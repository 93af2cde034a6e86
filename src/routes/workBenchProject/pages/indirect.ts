import { defineBudget } from '../budget'

export default defineBudget('indirect', '间接预算')
