import { type Badges, optionsOf } from '@/utils/labels'
import type { Badge } from './family'
import type { Filed, Id } from './record'

type Styles = Badge<Filed>['styles']
const badge = (styles: Styles): Badge<Filed> => ({ field: 'approve_status', styles })

/** How the cards of the business areas show where a record stands in its approval. */
export const approvalBadge = badge({
  0: ['草稿', '#666666'],
  1: ['审批中', '#154DB5'],
  99: ['审批通过', '#01AA3F'],
  '-1': ['驳回', '#FF6B6B'],
})
/** Beside totals that count what is approved, only what they leave out shows its state. */
const { 99: _, ...pending } = approvalBadge.styles
export const pendingBadge = badge(pending)
export const contractBadge = badge({
  0: ['草稿', '#909399'],
  1: ['审批中', '#409eff'],
  99: ['审批通过', '#67c23a'],
  '-1': ['驳回', '#f56c6c'],
})
/** Of what happens on site: works, leases, materials and labour. */
export const siteBadge = badge({ ...contractBadge.styles, '-1': ['审批驳回', '#f56c6c'] })

/** For what can be done with approved records, perhaps with those in a further state: `when: approved({ status: 0 })`. */
export const approved =
  <T extends Filed>(codes: { readonly [Field in keyof NoInfer<T>]?: number } = {}) =>
  (record: T) =>
    record.approve_status === 99 &&
    Object.entries(codes).every(([field, code]) => (record[field as keyof T] || 0) === code)

/** A field that holds one of these states, each in its colour. */
export const stateField = <Name extends string>(name: Name, states: Badges) => ({
  options: optionsOf(states),
  color: (record: Readonly<Record<Name, Id>>) => states[String(record[name])]?.color,
})
