import { toast } from '@/platform/messages'
import { reasonOf } from './request'

/** The last resort, for what no page has caught: nobody is left in front of a page that says nothing. */
export function tellError(error: unknown) {
  console.error(error)
  toast(reasonOf(error, '页面出错，请返回后重试'))
}
