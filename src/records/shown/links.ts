import { pickers } from '@/forms/pickerTable'
import { type Hears, openPage, type QueryInput } from '@/platform/pages'
import type { Route } from '@/utils/pageTable'
import type { AnyFields } from '../fields'
import type { AnyRecord, Link, Text } from '../record'
import { openRecordDetail, pageOfType, type RecordType } from '../recordTypePages'

const isRoute = (link: Link): link is readonly [Route, QueryInput] => link[0].includes('/')
/** Whether a link can be opened: it has an id, and there is a page for its record type. */
export function leads(link: Link | undefined): link is Link {
  if (!link?.[1] || link[1] === '0') return false
  return isRoute(link) || Boolean(pageOfType(link[0])?.path)
}

export function follow(link: Link, hears?: Hears) {
  if (isRoute(link)) openPage(...link, hears)
  else openRecordDetail(...link, hears)
}

/**
 * Attributes for the text that names a card or a row. Keyboards and screen readers open the record with it; a tap works
 * anywhere on the card. It is no <button>, because the text of a button can't be selected.
 */
export const opener = { role: 'button', tabindex: 0 }

/** The link to the record that a field names. */
export function linkOf(record: AnyRecord, field: Text<AnyRecord>, fields: AnyFields = {}): Link | undefined {
  if (typeof field !== 'string') return undefined
  const { opens, from } = fields[field] ?? {}
  const picker = typeof from === 'function' ? from(record) : from
  const type: RecordType | undefined = opens ?? (picker && pickers[picker].opens)
  const link: Link | undefined = type && [type, record[field]]
  return leads(link) ? link : undefined
}
