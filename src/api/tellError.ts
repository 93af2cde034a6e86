import { toast } from '@/platform/messages'
import { reasonOf } from './request'

/** Shows errors that no page has caught, so that the user isn't left without an explanation. */
export function tellError(error: unknown) {
  console.error(error)
  toast(reasonOf(error, '页面出错，请返回后重试'))
}
