import { defineReport } from '@/records/defineReport'
import type { Amount } from '@/records/record'
import { firm_id } from './company'

interface Subject {
  name: string
  money_total: Amount
  /** By month, from 1 to 12. */
  money_list: Readonly<Record<number, Amount>>
}

const months = Array.from({ length: 12 }, (_, index) => index + 1)

/** A report about the amounts of a year, by subject and month. */
export const subjectReport = (title: string, kind: 'pro_inc' | 'pro_exp' | 'other_inc' | 'other_exp') =>
  defineReport<Subject>({
    title,
    url: `/finance/report/operate/${kind}/list`,
    search: {
      firm_id,
      year: { title: '流水年份', kind: 'dateYear', value: () => new Date().getFullYear() },
    },
    columns: {
      款项科目: 'name',
      年度合集: { money: 'money_total' },
      ...Object.fromEntries(
        months.map(month => [
          `${String(month).padStart(2, '0')}月`,
          { money: ({ money_list }: Subject) => money_list[month] },
        ]),
      ),
    },
    total: '款项科目',
  })
