import { defineBudget } from '../budget'

export default defineBudget('direct', '直接预算')
