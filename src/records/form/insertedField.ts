import { ref } from 'vue'
import type { FormFieldSetting } from '@/forms/types'
import type { AnyFields } from '../fields'
import type { AnyRecord, Text } from '../record'
import { textOf } from '../shown/texts'

/** A read-only field whose text follows the values. */
export function insertedField(
  title: string,
  text: Text<AnyRecord>,
  values: AnyRecord,
  declared?: AnyFields,
): FormFieldSetting {
  /** The name for an id, set when a choice fills the field. */
  const named = ref('')
  const name = typeof text === 'string' ? text : title
  return {
    id: name,
    name,
    title,
    _fc_drag_tag: 'disabledInputTitle',
    value: '',
    props: {
      get title() {
        return named.value || String(textOf(values, text, declared) ?? '')
      },
      set title(name) {
        named.value = name
      },
    },
    options: [],
    required: false,
  }
}
