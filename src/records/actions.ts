import type { QueryInput } from '@/platform/pages'
import type { Route } from '@/utils/pageTable'
import type { OwnFields } from './fields'
import type { AnyRecord } from './record'

/**
 * What the user can do with a record: a swipe action of its row, or a button of its page. The lines of a page have such
 * actions, too; `Page` is the record to which they belong.
 */
export type Action<T, Page = unknown> = {
  text: string
  color?: string
  /** Only outlined, because others are more important. */
  plain?: boolean
  /** The right that it takes. */
  right?: string
  when?: (record: T) => boolean
} & (
  | {
      opens: Route
      /** Default: the record's `id` and `version`. */
      query?: (record: T, page: Page) => QueryInput
    }
  /** The fields of a line start with what it holds. */
  | { asks: Entry<T> }
)

/** A few fields about a record, sent to an endpoint of their own. Without fields it is a question, or with an empty title done at once. */
export interface Entry<T> {
  url: string
  /** GET: the record's id ends the path, and nothing else is sent. */
  method?: 'GET'
  /** Default: the text of the action. */
  title?: string
  /** In a pop-up their stars are marks; a page asks for what is required. */
  fields?: OwnFields<T>
  /** What the buttons of its fields say. Default: 确认 and 取消 in a pop-up, 提交 on a page. */
  buttons?: readonly [send: string, leave?: string]
  /** What is sent. Default: the record's `id` with what was entered. */
  sends?: (record: T, entered: AnyRecord) => object
  /** What the user is told. Default: the words of the server, or on a page 操作成功！ */
  done?: string
  /**
   * What was entered in the pop-up is there when it opens again, for another record, too. Fields with a `value` start
   * with that all the same.
   */
  keeps?: true
}
