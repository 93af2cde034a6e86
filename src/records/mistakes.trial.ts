import { openPage } from '@/platform/pages'
import { defineRecord } from './defineRecord'
import type { Filed, Id } from './record'

/*
 * Type tests: compiled, never run. The compiler has to reject each of these declarations. If it accepts one, it reports
 * the `@ts-expect-error` above it as unused.
 */

interface Visit extends Filed {
  guest: Id
  city: string
  amount: string
}
const usual = { name: '来访', api: '/visit', right: 'visit' } as const

// @ts-expect-error: the record has no such field
defineRecord<Visit>({ ...usual, card: { title: 'guset', rows: [] } })
// @ts-expect-error: there is no such option
defineRecord<Visit>({ ...usual, list: { readonly: true } })
// @ts-expect-error: there is no such record type
defineRecord<Visit>({ ...usual, fields: { guest: { opens: 'no_such_type' } } })
// @ts-expect-error: there is no such picker
defineRecord<Visit>({ ...usual, fields: { guest: { from: 'no_such_picker' } } })
// @ts-expect-error: the picker gives no such field
defineRecord<Visit>({ ...usual, fields: { guest: { from: 'payer', fills: { city: 'town' } } } })
// @ts-expect-error: the record has no such field to fill
defineRecord<Visit>({ ...usual, fields: { guest: { from: 'payer', fills: { town: 'address' } } } })
// @ts-expect-error: the record has no such field for a function to fill
defineRecord<Visit>({ ...usual, fields: { guest: { from: 'payer', fills: () => ({ town: '临江' }) } } })
defineRecord<Visit>({
  ...usual,
  // @ts-expect-error: the app has no such page
  detail: { buttons: [{ text: '接待', opens: 'visit/pages/guest/form' }] },
})
// @ts-expect-error: `openPage` only accepts pages of the app
openPage('visit/pages/guest/form')
