import { defineBudget } from '../budget'

export default defineBudget('income', '收入预算')
