type Id = number | string

/** What a picker answers with: the records that the user ticked. Each carries more fields than are named. */
export interface Picked {
  id: Id
  // biome-ignore lint/suspicious/noExplicitAny: a picker hands the whole record over
  [field: string]: any
}

/** What a page can tell the page that opened it, by the name of the event. */
export interface Answers {
  /** A record was saved. */
  'update-form': undefined
  /** The page of a record has closed; carries the place of its row in the list that opened it. */
  'update-index': string | undefined

  'choose-admin-user': Picked[]
  'choose-project': Picked[]
  'choose-unit': Picked[]
  'choose-accountCom': Picked[]
  'choose-contractCom': Picked[]
  'choose-procurementCom': Picked[]
  'choose-editor': string
  /** The file of a drawn signature, or an empty text. */
  'sign-canvas': { id: Id; fileurl: string; filename: string } | ''
}
