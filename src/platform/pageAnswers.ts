type Id = number | string

/** What a picker answers with: the records that the user ticked. Each carries more fields than are named. */
export interface Picked {
  id: Id
  // biome-ignore lint/suspicious/noExplicitAny: a picker hands the whole record over
  [field: string]: any
}

/** One invoice, as records list it. */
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

/** What a page can tell the page that opened it, by the name of the event. The table of pickers adds theirs. */
export interface Answers {
  /** A record was saved. */
  'update-form': undefined
  /** The page of a record has closed; carries the place of its row in the list that opened it. */
  'update-index': string | undefined

  /** An entry of a dictionary; its id is 0 when none was chosen. */
  'choose-setting': Picked
  /** The edited HTML. */
  'choose-editor': string
  /** An invoice that was read from its picture, as the user has corrected it. */
  'upload-identify': InvoiceItem
  /** The file of a drawn signature, or an empty text. */
  'sign-canvas': { id: Id; fileurl: string; filename: string } | ''
}
