import { h } from 'vue'
import type { Declared, RecordFamily } from './defineRecord'
import type { AnyFamily, Family } from './family'
import type { Filed } from './record'

/** An additional form page of a family, perhaps in another folder. `form` overrides options of the family's form. */
export const defineForm = <T extends Filed>(
  page: string,
  { family }: RecordFamily,
  form: NonNullable<Family<T>['form']>,
): Declared => ({
  names: [page],
  async page(name) {
    if (name !== page) return undefined
    const { default: View } = await import('./form/RecordForm.vue')
    const changed: AnyFamily = { ...family, form: { ...family.form, ...(form as AnyFamily['form']) } }
    return () => h(View, { family: changed })
  },
})
