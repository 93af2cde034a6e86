import { pathTo, textOf as textOfChoice } from '@/forms/choices'
import { isAdded } from '@/forms/pipeline'
import type { Choice, FormFieldSetting } from '@/forms/types'
import { meaningOf } from '@/utils/meanings'
import { money, price } from '@/utils/money'
import type { AnyField, AnyFields } from '../fields'
import type { AnyRecord, Text } from '../record'

/* The text shown for a field of a record: the label of a code, the name behind an id, or the value itself. */

/** The keys of names that the server doesn't send as "<field>_name". */
const names: Readonly<Record<string, string>> = {
  admin_id: 'username',
  car_id: 'license_plate',
  photo: 'photo_url',
  contract_id: 'contract_name',
  procurement_contract_id: 'contract_name',
  construction_contract_id: 'contract_name',
  tender_id: 'project_name',
  tender_open_id: 'project_name',
  imprest_id: 'use_content',
  quality_safety_id: 'inspect_name',
}

/** The key of the name behind the id in a field, if the record has one: `project_name` for `project_id`. */
export function nameKey(record: AnyRecord, field: string) {
  const stem = field.replace(/_id$/, '')
  const keys = [names[field], `${field}_name`, `${stem}_name`, `${stem}_theme`, `${stem}_title`]
  return keys.find(key => key && key !== field && key in record)
}

/**
 * A record without the fields that a company has added to its form. Their keys can mislead: `site_name` needn't be the
 * name of `site`, nor `x_money` an amount.
 */
export function withoutAdded(fields: readonly FormFieldSetting[], record: AnyRecord): AnyRecord {
  const standard = { ...record }
  for (const field of fields) if (isAdded(field)) delete standard[field.name]
  return standard
}

/** The keys of a record without those for the names of ids: `project_id`, but not `project_name`. */
export function withoutNames(record: AnyRecord) {
  const fields = Object.keys(record)
  const names = fields.map(field => nameKey(record, field))
  return fields.filter(field => !names.includes(field))
}

export const isEmpty = (value: unknown) =>
  value === undefined || value === null || value === '' || (Array.isArray(value) && !value.length)

/** The label of a code, or of several, joined by commas. The options can be a tree. */
export function labelsOf(options: readonly Choice[], value: unknown) {
  const chosen = [value].flat().map(code => (code == null ? undefined : pathTo(options, code).at(-1)))
  return chosen.map(option => (option ? textOfChoice(option) : '')).join(',')
}

/** Whether a value consists of ids. Without their names they aren't shown: they mean nothing to the user. */
const isNameless = (field: string, value: unknown, { from }: AnyField = {}) =>
  (Boolean(from) || meaningOf(field) === 'id') && /^\d+(,\d+)*$/.test(String(value))

/** The text that a declaration asks for. If its function returns undefined, the line is left out. */
export function textOf(record: AnyRecord, text: Text<AnyRecord>, fields: AnyFields = {}): unknown {
  if (typeof text === 'function') return text(record)
  const { shows, options } = fields[text] ?? {}
  if (shows) return textOf(record, shows)
  if (Array.isArray(options)) return labelsOf(options, record[text])
  const name = nameKey(record, text)
  const value = record[name ?? text] ?? null
  if (!name && isNameless(text, value, fields[text])) return ''
  const meaning = meaningOf(text)
  if (meaning === 'price') return price(value)
  return meaning === 'money' ? money(value) : value
}

/** The text on the page: "-" for a missing value or a switch that is off. */
export const shown = (text: unknown) => (isEmpty(text) || text === false ? '-' : String(text))
