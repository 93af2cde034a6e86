type Id = number | string

/** What a picker answers with: the records that the user ticked. Each carries more fields than are named. */
export interface Picked {
  id: Id
  // biome-ignore lint/suspicious/noExplicitAny: a picker hands the whole record over
  [field: string]: any
}

type PickerEvent =
  | 'choose-admin-user'
  | 'choose-depart'
  | 'choose-project'
  | 'choose-unit'
  | 'choose-accountCom'
  | 'choose-contractCom'
  | 'choose-procurementCom'
  | 'choose-tender-project'
  | 'choose-tender-open'
  | 'choose-driverIdComponents'
  | 'choose-carComponents'
  | 'choose-officeGoodsListCom'
  | 'choose-officeGoodsBuyCom'
  | 'choose-officeGoodsBuyListCom'
  | 'choose-cert-inquire'
  | 'choose-certificateListCom'
  | 'choose-progress-total'
  | 'choose-marginReceive'
  | 'choose-imprestApplyCom'
  | 'choose-roster'
  | 'choose-project-roster'
  | 'choose-team'
  | 'choose-project-team-item'
  | 'choose-subentry'
  | 'choose-material'
  | 'choose-material-project'
  | 'choose-material-plan'
  | 'choose-material-brauch'
  | 'choose-material-enquiry'
  | 'choose-material-buy'
  | 'choose-material-put'
  | 'choose-material-out'
  | 'choose-in-out'
  | 'choose-progress'
  | 'choose-labour'
  | 'choose-clearing'
  | 'choose-temporary'
  | 'choose-material-clearing'
  | 'choose-enroll-money'
  | 'choose-enroll-receive'
  | 'choose-margin-letter'
  | 'choose-letter-receive'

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

/** What a page can tell the page that opened it, by the name of the event. */
export interface Answers extends Record<PickerEvent, Picked[]> {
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
