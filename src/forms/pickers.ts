import type { Picked } from '@/platform/pageAnswers'
import { openPage } from '@/platform/pages'
import { type PickerName, type Pickers, pickers } from './pickerTable'
import type { FieldPick } from './types'

/**
 * Opens a picker. When the user confirms, `take` gets the chosen records. An empty choice only counts if several can be
 * chosen (the user has unticked them all), or if `empty` is set.
 */
export function openPicker<Name extends PickerName>(
  name: Name,
  query: Pickers[Name]['query'],
  take: (records: Pickers[Name]['record'][]) => void,
  { empty = false } = {},
) {
  const { route, event, query: fixed, shown, tells = [] } = pickers[name]
  /** Some servers leave out empty fields. */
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

/** The ids of the chosen records, for the value of a field, and their names, for its text; both joined by ",". */
export function summarize<Name extends PickerName>(name: Name, records: Pickers[Name]['record'][]) {
  const { shown } = pickers[name]
  return {
    ids: records.map(record => record.id).join(','),
    names: records.map(record => (record as Picked)[shown]).join(','),
  }
}

/** The `pick` of a field that takes only the ids and names of the chosen records. */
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

/** The kinds of search fields that open a picker by themselves. */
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
