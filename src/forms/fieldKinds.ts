import type { Component } from 'vue'
import { monthChoices, yearChoices } from './choices'
import ChoiceGroup from './controls/ChoiceGroup.vue'
import HtmlInput from './controls/HtmlInput.vue'
import RangeInput from './controls/RangeInput.vue'
import SelectInput from './controls/SelectInput.vue'
import SheetText from './controls/SheetText.vue'
import SwitchInput from './controls/SwitchInput.vue'
import TreeInput from './controls/TreeInput.vue'
import ImageInput from './files/ImageInput.vue'
import NewUpload from './files/NewUpload.vue'
import { keyboardFor } from './keyboards'
import { halfWidth } from './numbers'
import type { Choice } from './types'

/** What is known of a field when it is drawn. */
interface DrawnField {
  name?: string | undefined
  label: string
  placeholder?: string | undefined
  options: Choice[]
  readonly?: boolean | undefined
  signed: boolean | 'rarely'
  active: unknown
  inactive: unknown
  // biome-ignore lint/suspicious/noExplicitAny: depends on the kind
  value: any
  stored: unknown
}
type Needs = (field: DrawnField) => object

/** How a kind of field is drawn. Without input and control its value is only shown. */
interface FieldKind {
  /** The native input, while the user may write into it. */
  input?: Needs
  /** What it is entered with otherwise, and what that gets besides the value. */
  control?: Component
  needs?: Needs
  /** The control also has what the user reads in place of the value, as its `title`. */
  titled?: true
  /** All of the field can be tapped, not only its text. */
  tapped?: true
  /** The label always stands above. */
  high?: true
  /** The control stands below the label where it doesn't fit beside it. */
  wraps?: true
}

const tapped = (control: Component, needs?: Needs): FieldKind => ({
  control,
  tapped: true,
  ...(needs && { needs }),
})
const ofOptions: Needs = ({ options }) => ({ options })
const group =
  (several: boolean): Needs =>
  ({ options, readonly }) => ({ options, several, disabled: readonly })

const dateSheet = () => import('./sheets/DateSheet.vue')
const regionSheet = () => import('./sheets/RegionSheet.vue')
const files: FieldKind = {
  control: NewUpload,
  needs: ({ value }) => ({ modelValue: Array.isArray(value) ? value : [] }),
  high: true,
}

/** Makes one line of what was typed or pasted into a text: of all that differs from the text before. */
function joinNewLines(text: string, value: unknown) {
  if (text === value) return text
  // Inputs know no other line breaks.
  const before = String(value ?? '').replace(/\r\n?/g, '\n')
  const shorter = Math.min(text.length, before.length)
  let start = 0
  while (start < shorter && text[start] === before[start]) start++
  let rest = 0
  while (rest < shorter - start && text.at(-1 - rest) === before.at(-1 - rest)) rest++
  const end = text.length - rest
  const added = text.slice(start, end).replace(/\s*\n\s*$/, rest ? ' ' : '')
  return text.slice(0, start) + added.replace(/\s*\n\s*/g, ' ') + text.slice(end)
}

const kinds = {
  // A long text wraps instead of hiding its end. Pasted lines become one before the next tap, those that were there stay.
  input: {
    input: ({ label, name, value }) => ({
      type: 'textarea',
      rows: 1,
      enterkeyhint: 'done',
      inputmode: keyboardFor(label, name),
      formatter: (text: string) => joinNewLines(text, value),
    }),
  },
  textarea: { input: () => ({ type: 'textarea', rows: 3 }), high: true },
  // Some phones have no minus among their digits.
  inputNumber: {
    input: ({ signed, value }) => ({
      inputmode: signed === true ? 'text' : 'decimal',
      formatter: (text: string) => (text === value ? text : halfWidth(text)),
    }),
  },
  // The browser keeps its own passwords out of it.
  password: { input: () => ({ type: 'password', autocomplete: 'new-password' }) },
  disabledInput: {},
  disabledInputTitle: {},

  radio: { control: ChoiceGroup, needs: group(false), wraps: true },
  checkbox: { control: ChoiceGroup, needs: group(true), wraps: true },
  switch: {
    control: SwitchInput,
    needs: ({ active, inactive, readonly }) => ({ active, inactive, disabled: readonly }),
  },
  select: tapped(SelectInput, ofOptions),
  elTreeSelect: {
    ...tapped(TreeInput, ({ options, placeholder = '请选择' }) => ({ options, placeholder })),
    titled: true,
  },

  datePicker: tapped(SheetText, () => ({ load: dateSheet })),
  dateTimePicker: tapped(SheetText, () => ({ load: dateSheet, withTime: true })),
  dateRange: { ...tapped(RangeInput), titled: true },
  dateYear: tapped(SelectInput, yearChoices),
  dateMonth: tapped(SelectInput, monthChoices),
  location: tapped(SheetText, () => ({ load: regionSheet })),

  upload: files,
  CustomFileUpload: files,
  CustomImageUpload: { control: ImageInput, titled: true },
  fcEditor: {
    control: HtmlInput,
    needs: ({ label }) => ({ label }),
    high: true,
  },
} satisfies Record<string, FieldKind>

/** Every kind of field that can be entered without the help of its page. */
export const fieldKinds: Readonly<Record<string, FieldKind>> = kinds
export type KindName = keyof typeof kinds
