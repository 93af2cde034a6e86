import type { QueryInput } from '@/platform/pages'
import type { Route } from '@/utils/pageTable'
import type { OwnFields } from './fields'
import type { AnyRecord } from './record'

/**
 * Something the user can do with a record: a swipe action in the list, or a button on the detail page. Lines can have
 * actions, too: then `Page` is the record to which they belong.
 */
export type Action<T, Page = unknown> = {
  text: string
  color?: string
  /** An outlined button, for less important actions. */
  plain?: boolean
  /** The permission that the user needs. */
  right?: string
  when?: (record: T) => boolean
} & (
  | {
      opens: Route
      /** Default: the record's `id` and `version`. */
      query?: (record: T, page: Page) => QueryInput
    }
  /** For a line, the fields start with the values of the line. */
  | { asks: Entry<T> }
)

/**
 * Asks for a few fields about a record, and sends them to `url`. Without fields, the user only confirms the title; with
 * an empty title, not even that.
 */
export interface Entry<T> {
  url: string
  /** GET: appends the record's id to the path, and sends nothing else. */
  method?: 'GET'
  /** Default: the text of the action; without fields, 确认…吗？ around it. */
  title?: string
  /** A page insists on required fields; in a pop-up, their stars are only marks. */
  fields?: OwnFields<T>
  /** The texts of the buttons. Default: 确认 and 取消 in a pop-up, 提交 on a page. */
  buttons?: readonly [send: string, leave?: string]
  /** The request body. Default: the record's `id` with the input. A body with this `id` also gets the `version`. */
  sends?: (record: T, entered: AnyRecord) => object
  /** The success message. Default: 操作成功！ on a page, elsewhere the server's message. */
  done?: string
  /** The pop-up opens with the last input, even for another record. Fields with a `value` start with that instead. */
  keeps?: true
}
