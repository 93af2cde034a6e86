export type { Attachment } from '@/platform/files'

export type Id = number | string

/** An entry of a choice. Trees nest in `children`; a leaf has none. */
export interface Choice {
  label?: string
  text?: string
  value: Id
  children?: Choice[]
}

/** The choices of a field, and what fetches them as long as they are missing. */
export interface Offered {
  options: Choice[]
  retry?: (() => unknown) | undefined
}

/** One step of the way to the chosen entry of a tree, counted from 0. */
export interface Level {
  name: string
  index: number
  value: Id
}

/** How a field is filled from another page. Without `clear` the field can't be emptied by hand. */
export interface FieldPick {
  /** `names` is what the user reads of the choice so far. */
  open(names?: string): void
  clear?(): void
}

/** The display settings of a form field. */
export interface FieldProps {
  /** Hides the field. */
  disabled?: boolean
  /** Makes the control read-only. */
  valuedisabled?: boolean
  /** What the user reads where the value is an id or a code; for an image field, its images. */
  // biome-ignore lint/suspicious/noExplicitAny: a text, or the list of an image uploader
  title?: any
  /** The longest text that can be typed. */
  maxlength?: number | undefined
  placeholder?: string | undefined
  /** What is said when it has to be filled. Default: 请输入 with the title. */
  missing?: string | undefined
  /** A number can be below 0. */
  signed?: boolean | 'rarely'
  activeValue?: unknown
  inactiveValue?: unknown
  /** Staff fields: 0 lets the user choose several. */
  radio?: number | boolean
  /** The page draws content of its own in this field. */
  isSlot?: boolean
  /** Read-only view: 4 puts the label above the value. */
  formRow?: number
  /** Read-only view: the value is a link that runs `routeClick`. */
  isRoute?: boolean
  routeClick?: () => void
  /** The field is filled from another page, whatever its kind. */
  pick?: FieldPick
  /** Fetches its options, as long as they are missing. A tap on the field waits for them. */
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
  /** What it starts with: what the record holds, else what the settings say. */
  // biome-ignore lint/suspicious/noExplicitAny: depends on the kind
  value: any
  props: FieldProps
  options: Choice[]
  required: boolean
  weight?: number
  /** 1: added by an administrator; its value travels as text. */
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
  /** Not the user's to change. */
  fixed?: boolean
  required?: number
  // biome-ignore lint/suspicious/noExplicitAny: depends on the kind
  value?: any
  /** What 重置 brings back. Default: nothing. */
  usual?: unknown
  options?: Choice[]
  /** What the user reads where the value is an id or a code. */
  title?: string
  /** Default: 请输入 or 请选择 with the label. */
  placeholder?: string | undefined
  /** The entry is filled from another page, whatever its kind. */
  pick?: FieldPick
  /** Fetches its options, as long as they are missing. A tap on the field waits for them. */
  retry?: () => unknown
}
