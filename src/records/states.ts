import { type Badges, optionsOf } from '@/utils/labels'
import type { Badge } from './family'
import type { Filed, Id } from './record'

type Styles = Badge<Filed>['styles']
const badge = (styles: Styles): Badge<Filed> => ({ field: 'approve_status', styles })

/** Badges for the approval status on cards. The business areas use different colours. */
export const approvalBadge = badge({
  0: ['草稿', '#666666'],
  1: ['审批中', '#154DB5'],
  99: ['审批通过', '#01AA3F'],
  '-1': ['驳回', '#FF6B6B'],
})
/** For cards next to totals of approved records: only the records that aren't counted have a badge. */
const { 99: _, ...pending } = approvalBadge.styles
export const pendingBadge = badge(pending)
export const contractBadge = badge({
  0: ['草稿', '#909399'],
  1: ['审批中', '#409eff'],
  99: ['审批通过', '#67c23a'],
  '-1': ['驳回', '#f56c6c'],
})
/** For work on site: subcontracts, leases, materials and labour. */
export const siteBadge = badge({ ...contractBadge.styles, '-1': ['审批驳回', '#f56c6c'] })

/** Limits an action to approved records, optionally with certain codes: `when: approved({ status: 0 })`. */
export const approved =
  <T extends Filed>(codes: { readonly [Field in keyof NoInfer<T>]?: number } = {}) =>
  (record: T) =>
    record.approve_status === 99 &&
    Object.entries(codes).every(([field, code]) => (record[field as keyof T] || 0) === code)

/** Options for a field with one of these states, each in its colour. */
export const stateField = <Name extends string>(name: Name, states: Badges) => ({
  options: optionsOf(states),
  color: (record: Readonly<Record<Name, Id>>) => states[String(record[name])]?.color,
})
