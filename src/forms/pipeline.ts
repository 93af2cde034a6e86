import { numberToString } from '@/utils/text'
import type { Attachment, Choice, FieldProps, FormFieldSetting, Values } from './types'

/*
 * What happens to the fields of a form: the server's settings are normalised, the values of a record are decoded for
 * the controls, checked, and encoded for the server again.
 */

const isFiles = ({ _fc_drag_tag: kind }: FormFieldSetting) => kind === 'upload' || kind === 'CustomFileUpload'
/** Whether an administrator has added the field in the form designer. Its value is sent and stored as text. */
export const isAdded = (field: FormFieldSetting) => Number(field.can_deleted) === 1

/** Parses the settings of fields. Every form gets its own copy, because the controls may write into it. */
// biome-ignore lint/suspicious/noExplicitAny: what the server or a page wrote
export function normalizeFormFields(settings: readonly Record<string, any>[]): FormFieldSetting[] {
  return settings.flatMap(setting => {
    try {
      const field = {
        ...setting,
        id: setting.id ? String(setting.id) : 0,
        props: { ...parsed(setting.props) },
        options: (parsed(setting.options || '[]') as Choice[]).map(option => ({ ...option })),
        required: Boolean(Number(setting.required)),
      } as FormFieldSetting
      if (field._fc_drag_tag === 'inputNumber') field.value ||= 0
      if (isFiles(field)) field.value = []
      // Without a default, a switch in a new record is off, and saved as off even if the user hasn't touched it.
      if (field._fc_drag_tag === 'switch')
        field.value ||= switchValues(isAdded(field) ? addedSwitch : field.props).inactive
      return [field]
    } catch (error) {
      console.error(`Settings of the field ${setting.name}`, error)
      return []
    }
  })
}

const parsed = (json: unknown) => (typeof json === 'string' ? JSON.parse(json) : json)

const displayed = ['disabled', 'title', 'activeValue', 'inactiveValue', 'radio', 'isSlot', 'formRow']
const lockable = ['input', 'textarea', 'inputNumber', 'radio', 'checkbox', 'select', 'switch']
/**
 * Normalises the server's settings, and keeps only the `props` that have a meaning: the form designer also stores
 * others, such as an empty placeholder.
 */
export const readSettings: typeof normalizeFormFields = settings =>
  normalizeFormFields(settings).map(field => {
    const known = lockable.includes(field._fc_drag_tag) ? [...displayed, 'valuedisabled'] : displayed
    const props = Object.fromEntries(Object.entries(field.props).filter(([name]) => known.includes(name)))
    return { ...field, props }
  })

/** Splits the fields into the three groups of a read-only view. */
export const splitFormFields = (fields: readonly FormFieldSetting[]) => ({
  richTextData: fields.filter(field => field._fc_drag_tag === 'fcEditor'),
  fileList: fields.filter(isFiles),
  formData: fields.filter(field => field._fc_drag_tag !== 'fcEditor' && !isFiles(field)),
})

/** The values of a switch that is on and of one that is off. */
export const switchValues = ({ activeValue, inactiveValue }: FieldProps) => ({
  active: activeValue || true,
  inactive: inactiveValue === '' ? false : (inactiveValue ?? false),
})
const addedSwitch = { activeValue: '开启', inactiveValue: '关闭' }

/** The options with the values that the field stores: labels in an added field, codes in any other. */
export const choicesOf = (field: FormFieldSetting): Choice[] =>
  field.options.map(option => ({
    ...option,
    value: isAdded(field) ? (option.label ?? option.text ?? option.value) : numberToString(option.value),
  }))

/** Converts the values, in place, to what the controls need. */
export function decodeFormValues(fields: readonly FormFieldSetting[], values: Values) {
  for (const field of fields) {
    const { name, _fc_drag_tag: kind } = field
    field.options = choicesOf(field)
    if (kind === 'upload') values[name] = listIn(values[name]) ?? values[name]
    if (isAdded(field)) {
      if (kind === 'switch') Object.assign(field.props, addedSwitch)
      values[name] = decodeAdded(kind, values[name])
      if (kind === 'elTreeSelect') field.props.title = values[name]
    }
    field.value = values[name] = numberToString(values[name])
  }
  return values
}

/** Splits lists and ranges. Typed text stays as it is, even if it looks like JSON or a number. */
function decodeAdded(kind: string, value: unknown) {
  if (kind === 'checkbox' && !Array.isArray(value)) return value == null ? [] : String(value).split(',')
  if (kind === 'dateRange' && !Array.isArray(value)) return value ? String(value).split('~') : ''
  return value
}

/** Parses a JSON list. Gives undefined for anything else. */
// biome-ignore lint/suspicious/noExplicitAny: what the server has kept
export function listIn(text: unknown): any[] | undefined {
  try {
    const list = typeof text === 'string' && JSON.parse(text)
    return Array.isArray(list) ? list : undefined
  } catch {
    return undefined
  }
}

/** The values as the server stores them. */
export function encodeFormValues(fields: readonly FormFieldSetting[], values: Values): Values {
  const encoded: Values = JSON.parse(JSON.stringify(values))
  for (const field of fields) {
    const value = encoded[field.name]
    if (field._fc_drag_tag === 'CustomFileUpload') {
      if (Array.isArray(value)) encoded[field.name] = value.map((file: Attachment) => file.id).join(',')
    } else if (isAdded(field)) encoded[field.name] = encodeAdded(field._fc_drag_tag, value)
    else if (isTyped(field)) encoded[field.name] = String(value ?? '')
  }
  return encoded
}

function encodeAdded(kind: string, value: unknown) {
  if (Array.isArray(value) && kind === 'checkbox') return value.join(',')
  if (kind === 'dateRange') return String(value ?? '').replace(',', '~')
  if (value == null) return ''
  return typeof value === 'string' || typeof value === 'number' ? value : JSON.stringify(value)
}

/** Whether the form leaves the field out, so that the user can't fill it in. */
export const isHidden = (field: FormFieldSetting) => Boolean(field.props.disabled) || field.title === 'id'

export const isWritable = ({ _fc_drag_tag: kind, props }: FormFieldSetting) =>
  !props.valuedisabled && !kind.startsWith('disabledInput')

/** Whether the user types into the field. Its value is encoded as text, even if it is missing. */
const isTyped = (field: FormFieldSetting) =>
  /^(input|textarea)/.test(field._fc_drag_tag) && isWritable(field) && !isHidden(field) && !field.props.pick

interface Rule {
  message: string
  validator: (value: unknown) => boolean
}

/**
 * The rules of the required fields, by field name. Switches have none, as they always have a value; nor do read-only
 * fields, which are filled by another choice.
 */
export const buildRequiredRules = (fields: readonly FormFieldSetting[]): Record<string, Rule[]> =>
  Object.fromEntries(
    fields
      .filter(field => Number(field.required) && !isHidden(field) && isWritable(field))
      .filter(({ _fc_drag_tag: kind }) => kind !== 'switch')
      .map(({ name, title, props, _fc_drag_tag: kind }) => {
        const validator = kind === 'fcEditor' ? isWritten : isFilled
        return [name, [{ message: props.missing ?? `请输入${title}`, validator }]]
      }),
  )

/** An editor leaves empty tags behind when its text is deleted. */
const isWritten = (html: unknown) =>
  isFilled(String(html ?? '').replace(/<(?!img|video|audio|iframe)[^>]*>|&nbsp;/gi, ''))

function isFilled(value: unknown): boolean {
  if (value == null) return false
  if (Array.isArray(value)) return value.some(isFilled)
  if (typeof value === 'string') return value.trim() !== ''
  if (typeof value === 'number') return Number.isFinite(value)
  if (value instanceof Map || value instanceof Set) return value.size > 0
  return typeof value === 'object' ? Object.keys(value).length > 0 : true
}
