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
import { readDigits } from './numbers'
import type { Choice } from './types'

/** The field that is passed to `input` and `needs`. */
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

/** How a kind of field is drawn. With neither `input` nor `control`, it only shows its value. */
interface FieldKind {
  /** The props of `van-field`, for kinds that are typed. Not used if the field is read-only or has a `pick`. */
  input?: Needs
  /** The component that edits any other kind, and its props in addition to the value. */
  control?: Component
  needs?: Needs
  /** The control also has a `v-model:title`: the text or the images shown for the value. */
  titled?: true
  /** A tap anywhere on the field opens the control, not only one on its text. */
  tapped?: true
  /** The label is above the control, unless the field has a `pick`. */
  high?: true
  /** The control moves below the label if it doesn't fit next to it. */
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

/** Replaces typed or pasted line breaks by spaces. Those that were already in `value` stay. */
function joinNewLines(text: string, value: unknown) {
  if (text === value) return text
  // Browsers turn all line breaks of a textarea into \n.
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
  // A textarea, so that a long text wraps instead of being cut off. Pasted line breaks become spaces at once.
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
  // The digit keyboards of some phones have no minus.
  inputNumber: {
    input: ({ signed, value }) => ({
      inputmode: signed === true ? 'text' : 'decimal',
      formatter: (text: string) => (text === value ? text : readDigits(text)),
    }),
  },
  // Keeps the browser from filling in a saved password.
  password: { input: () => ({ type: 'password', autocomplete: 'new-password' }) },
  disabledInput: {},
  disabledInputTitle: {},

  radio: { control: ChoiceGroup, needs: group(false), wraps: true },
  checkbox: { control: ChoiceGroup, needs: group(true), wraps: true },
  switch: {
    control: SwitchInput,
    needs: ({ label, active, inactive, readonly }) => ({
      active,
      inactive,
      disabled: readonly,
      'aria-label': label,
    }),
  },
  select: tapped(SelectInput, ofOptions),
  elTreeSelect: {
    ...tapped(TreeInput, ({ options, placeholder = '请选择' }) => ({ options, placeholder })),
    titled: true,
  },

  datePicker: tapped(SheetText, () => ({ load: dateSheet })),
  dateTimePicker: tapped(SheetText, () => ({ load: dateSheet, withTime: true })),
  dateRange: tapped(RangeInput),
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

/** Every kind of field that needs neither a picker nor a slot of the page. */
export const fieldKinds: Readonly<Record<string, FieldKind>> = kinds
export type KindName = keyof typeof kinds
