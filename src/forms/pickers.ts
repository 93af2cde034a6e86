import type { Picked } from '@/platform/pageAnswers'
import { openPage } from '@/platform/pages'
import { type PickerName, type Pickers, pickers } from './pickerTable'
import type { FieldPick } from './types'

/**
 * Opens a picker. When the user confirms, the chosen records come to `take`. A choice of nothing does so where several can
 * be chosen, as the user has unticked them all, or if `empty` asks for it.
 */
export function openPicker<Name extends PickerName>(
  name: Name,
  query: Pickers[Name]['query'],
  take: (records: Pickers[Name]['record'][]) => void,
  { empty = false } = {},
) {
  const { route, event, query: fixed, shown, tells = [] } = pickers[name]
  /** Some servers leave out what is empty. */
  const blank = Object.fromEntries([shown, ...tells].map(field => [field, '']))
  const hear = (answer: Picked | Picked[] | '') => {
    const chosen = [answer || []].flat()
    const records = chosen
      .filter(({ id }) => id && String(id) !== '0')
      .map(record => ({ ...blank, ...record }))
    const isUnticked = query.type === 'checkbox' && !chosen.length
    if (records.length || isUnticked || empty) take(records as Pickers[Name]['record'][])
  }
  openPage(route, { ...query, ...fixed }, { [event]: hear })
}

/** What a field keeps and what it shows of the chosen records: their ids and their names, joined by ",". */
export function summarize<Name extends PickerName>(name: Name, records: Pickers[Name]['record'][]) {
  const { shown } = pickers[name]
  return {
    ids: records.map(record => record.id).join(','),
    names: records.map(record => (record as Picked)[shown]).join(','),
  }
}

/** A field that keeps the chosen records and nothing else of them. */
export const pickInto = <Name extends PickerName>(
  name: Name,
  query: () => Pickers[Name]['query'],
  write: (ids: string, names: string) => void,
): FieldPick => ({
  open: names =>
    openPicker(name, { names, ...query() }, records => {
      const { ids, names } = summarize(name, records)
      write(ids, names)
    }),
  clear: () => write('', ''),
})

/** The kinds of form fields that open a picker by themselves. */
export const customRoutePickers: Readonly<Record<string, PickerName>> = {
  userNameSelect: 'staff',
  projectSelect: 'project',
  tenderProject: 'tender_project',
}

/** The kinds of search fields that open one. */
export const searchRoutePickers: Readonly<Record<string, PickerName>> = {
  userNameSelect: 'staff',
  projectSelect: 'project',
  payer_unit: 'payer',
  payer_unit2: 'owner',
  payer_unit3: 'supplier',
  firm_account: 'account',
  contract_construction: 'construction_contract',
  contract_procurement: 'procurement_contract',
}
