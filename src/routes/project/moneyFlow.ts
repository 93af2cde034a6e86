import { readRecord } from '@/api/records'
import type { Choice } from '@/forms/types'
import type { Amount, AnyRecord, Id } from '@/records/record'
import { setPidOptions } from '@/utils/trees'

/** The kinds of money flow, by the key of their subjects. Searches number them from 1. */
const kinds = {
  pro_inc_subject_type: '收款',
  pro_exp_subject_type: '付款',
  withhold_subject_type: '扣款',
  retainage_subject_type: '暂扣',
}

/** The total of each kind of money flow, and its subjects. */
export type Trades = Record<keyof typeof kinds, { total_money: Amount; list: AnyRecord[] }>

/** Sends the project as `id` and as `project_id`, because servers read one or the other. */
export const getTrades = (id: Id) =>
  readRecord<Trades>('/project/project/statis/trade_type', { id, project_id: id })

/** The kinds and their subjects as options: "2" or "2/35". The id of a subject alone may equal the number of a kind. */
export const flowChoices = (trades: Partial<Trades>) =>
  Object.entries(kinds).map(([subjects, label], place): Choice => {
    const value = String(place + 1)
    const list = trades[subjects as keyof Trades]?.list ?? []
    return { label, value, ...(list.length && { children: below(value, setPidOptions(list)) }) }
  })
const below = (kind: string, choices: Choice[]): Choice[] =>
  choices.map(({ children, ...choice }) => ({
    ...choice,
    value: `${kind}/${choice.value}`,
    ...(children && { children: below(kind, children) }),
  }))
