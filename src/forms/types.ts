export type { Attachment } from '@/platform/files'

export type Id = number | string

/** An option of a field. In a tree, options nest in `children`; a leaf has none. */
export interface Choice {
  label?: string
  text?: string
  value: Id
  children?: Choice[]
}

/** The options of a field. `retry` fetches them, and is set only while they are missing. */
export interface Offered {
  options: Choice[]
  retry?: (() => unknown) | undefined
}

/** One level on the path to the chosen entry of a tree. The top has the `index` 0. */
export interface Level {
  name: string
  index: number
  value: Id
}

/** Fills a field from another page. Without `clear` the user can't empty the field. */
export interface FieldPick {
  /** `names` is the text that the field shows for the current choice. */
  open(names?: string): void
  clear?(): void
}

/** The display settings of a form field. */
export interface FieldProps {
  /** Hides the field. */
  disabled?: boolean
  /** Makes the control read-only. */
  valuedisabled?: boolean
  /** The text shown for a value that is an id or a code. For an image field: its images. */
  // biome-ignore lint/suspicious/noExplicitAny: a text, or the list of an image uploader
  title?: any
  /** The longest text that can be typed. */
  maxlength?: number | undefined
  placeholder?: string | undefined
  /** The error message of an empty required field. Default: 请输入 with the title. */
  missing?: string | undefined
  /** The number can be below 0. With 'rarely', phones still show their digit keyboard, which may lack a minus. */
  signed?: boolean | 'rarely'
  activeValue?: unknown
  inactiveValue?: unknown
  /** Staff fields: 0 lets the user choose several. */
  radio?: number | boolean
  /** The page adds its own content to this field. */
  isSlot?: boolean
  /** Read-only view: 4 puts the label above the value. */
  formRow?: number
  /** Fills the field from another page, whatever its kind. */
  pick?: FieldPick
  /** Fetches the options; set only while they are missing. A tap on the field waits for them. */
  retry?: () => unknown
}

/** One field of a form, ready to be drawn. */
export interface FormFieldSetting {
  id: Id
  type?: string
  /** The kind of the field: which control edits it and how its value is held. */
  _fc_drag_tag: string
  title: string
  name: string
  /** The initial value: that of the record, else the default. */
  // biome-ignore lint/suspicious/noExplicitAny: depends on the kind
  value: any
  props: FieldProps
  options: Choice[]
  required: boolean
  weight?: number
  /** 1: added by an administrator. Its value is sent and stored as text. */
  can_deleted?: number
}

// biome-ignore lint/suspicious/noExplicitAny: one entry per field, by its name
export type Values = Record<string, any>

/** One field of a list's search, as the server sends it or a page writes it. */
export interface TableSettingEntry {
  marking?: string
  tab_type?: number
  label: string
  prop: string
  /** The kind of input, or of the records that it chooses from. */
  inquireType: string
  /** 1: shown. */
  visible?: number
  /** The user can't change it. */
  fixed?: boolean
  required?: number
  // biome-ignore lint/suspicious/noExplicitAny: depends on the kind
  value?: any
  /** The value that 重置 restores. Default: empty. */
  usual?: unknown
  options?: Choice[]
  /** The text shown for a value that is an id or a code. */
  title?: string
  /** Default: 请输入 or 请选择 with the label. */
  placeholder?: string | undefined
  /** Fills the entry from another page, whatever its kind. */
  pick?: FieldPick
  /** Fetches the options; set only while they are missing. A tap on the field waits for them. */
  retry?: () => unknown
}
