type Id = number | string

/** A record that the user has chosen in a picker, with all its fields. */
export interface Picked {
  id: Id
  // biome-ignore lint/suspicious/noExplicitAny: a picker hands the whole record over
  [field: string]: any
}

/** An invoice in the list of a record. */
export interface InvoiceItem {
  invoice_number: string
  total_money: Id
  /** Percent. */
  tax_rate: Id
  tax_money: Id
  /** Without tax. */
  money: Id
  make_time?: string
  remark: string
}

/** The answers that a page can send to its opener, by event name. `pickerTable.ts` adds those of the pickers. */
export interface Answers {
  /** A record was saved. */
  'update-form': undefined
  /** The page of a record has closed. The value is the index of its row in the list that opened it. */
  'update-index': string | undefined

  /** An entry of a dictionary; its id is 0 when none was chosen. */
  'choose-setting': Picked
  /** The edited HTML. */
  'choose-editor': string
  /** An invoice that was recognised from a picture, with the user's corrections. */
  'upload-identify': InvoiceItem
  /** The file of a drawn signature, or an empty text. */
  'sign-canvas': { id: Id; fileurl: string; filename: string } | ''
}
