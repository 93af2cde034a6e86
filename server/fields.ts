import dayjs from 'dayjs'
import { Decimal } from 'decimal.js'
import { type Data, refuse } from './values'

/** One field of a form, a search panel or a line. */
export interface Field extends More {
  name: string
  title: string
  /** Which control edits it. */
  kind: string
}
interface More {
  required?: true
  /** The initial value. */
  value?: unknown
  /** Code → text. The codes of a list are its indexes. */
  options?: readonly string[] | { readonly [code: string]: string }
  /** The record type that the value refers to, or several of them; also "file" and "image". */
  to?: Target
  /** Display settings, such as `{ valuedisabled: true }`. */
  props?: Data
  /** Replaces the usual control. */
  kind?: string
  /** How many decimals a number can have; 0 for whole numbers. Default: any. */
  decimals?: number
  /** A number has to be above 0. */
  positive?: true
  /** A number can be negative. */
  signed?: true
  /** The largest number. */
  max?: number
  /** See `added`. */
  added?: true
}
type Options = NonNullable<More['options']>
export type Target = string | readonly string[]

/** The record type of other companies, such as project owners and suppliers. */
export const partner = 'basicInfo_relationalCompany_list1'

const field =
  (kind: string, props?: Data) =>
  (name: string, title: string, more: More = {}): Field => ({
    kind,
    name,
    title,
    ...more,
    props: { ...props, ...more.props },
  })
const choice =
  (kind: string) =>
  (name: string, title: string, options: Options, more: More = {}): Field =>
    field(kind)(name, title, { options, ...more })

export const input = field('input')
export const textarea = field('textarea', { formRow: 4 })
export const number = field('inputNumber')
/** An amount in yuan. Amounts that are applied for, received or paid are `positive`. */
export const money = (name: string, title: string, more: More = {}) =>
  number(name, title, { decimals: 2, ...more })
/** Shown, but not editable. */
export const fixed = field('disabledInput')
export const date = field('datePicker')
export const dateTime = field('dateTimePicker')
export const dateRange = field('dateRange')
export const year = field('dateYear')
export const month = field('dateMonth')
export const richText = field('fcEditor', { formRow: 4 })
export const radio = choice('radio')
export const select = choice('select')
export const checkbox = choice('checkbox')

/**
 * Refers to another record: a dictionary entry, a project, a colleague ("admin_user"), a company ("firm") … Answers
 * include its name. For several colleagues: `{ props: { radio: 0 } }`.
 */
export function pick(name: string, title: string, to: Target, more: More = {}): Field {
  const own = { admin_user: 'userNameSelect', firm: 'elTreeSelect', department: 'elTreeSelect' }[String(to)]
  const drawnByPage = !own && !more.kind
  return field(own ?? name, drawnByPage ? { isSlot: true } : {})(name, title, { to, ...more })
}

/** The project that a record is about. */
export const ofProject = pick('project_id', '项目名称', 'project_list', { required: true })

export const image = (name: string, title: string, more: More = {}) =>
  field('CustomImageUpload', { formRow: 4 })(name, title, { to: 'image', ...more })
export const files = (name = 'attachment_id', title = '附件', more: More = {}) =>
  field('CustomFileUpload', { formRow: 4 })(name, title, { to: 'file', ...more })
export const remark = (name = 'remark', title = '备注') => textarea(name, title)

/**
 * Fields that the company has added in its form designer. They hold texts: the labels of choices, and the ids of
 * people, projects and files. Answers include names only for fields in the type's `names`.
 */
export const added = (...fields: readonly Field[]) =>
  fields.map((field): Field => ({ ...field, added: true, signed: true }))

/** Refuses a value that the field can't hold. `positive`, `signed`, `max` and whole numbers don't apply to drafts. */
export function check(field: Field, value: unknown, isDraft = false) {
  const title = field.title.replace(/[(（].*/, '')
  const parts = [value].flat()
  if (parts.some(part => Object(part) === part)) refuse(`${title}的内容无效`)
  const text = parts.join(',').trim()
  if (field.kind !== 'fcEditor' && text.length > 10_000) refuse(`${title}过长`)
  if (field.kind === 'inputNumber') checkNumber(field, title, text, isDraft)
  if (!text) return
  if (['datePicker', 'dateTimePicker'].includes(field.kind) && !isDate(text)) refuse(`${title}不是有效的日期`)
  const codes = field.added ? Object.values(field.options ?? {}) : Object.keys(field.options ?? {})
  if (codes.length && !text.split(',').every(code => codes.includes(code))) refuse(`${title}没有这个选项`)
}

/** Refuses a missing or invalid date. */
export function needDate(title: string, value: unknown) {
  if (!value) refuse(`请输入${title}`)
  check(date('', title), value)
}

function checkNumber(
  { decimals, positive, signed, max = 1e12 }: Field,
  title: string,
  text: string,
  isDraft: boolean,
) {
  if (text && !/^[-+]?(\d{1,40}(\.\d{0,40})?|\.\d{1,40})$/.test(text)) refuse(`${title}不是有效的数字`)
  const number = new Decimal(text || 0)
  if (decimals && number.decimalPlaces() > decimals) refuse(`${title}最多${decimals}位小数`)
  if (number.abs().gte(1e12)) refuse(`${title}过大`)
  if (isDraft) return
  if (decimals === 0 && !number.isInteger()) refuse(`${title}必须是整数`)
  if (positive && !number.gt(0)) refuse(`${title}必须大于0`)
  if (!signed && number.lt(0)) refuse(`${title}不能小于0`)
  if (number.gt(max)) refuse(`${title}不能大于${max}`)
}

const isDate = (text: string) =>
  /^\d{4}-\d\d-\d\d( \d\d:\d\d(:\d\d)?)?$/.test(text) &&
  dayjs(text).format('YYYY-MM-DD') === text.slice(0, 10)
