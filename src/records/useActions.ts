import { shallowRef } from 'vue'
import { requestApi } from '@/api'
import { useSheet } from '@/forms/useSheet'
import { confirm, toast } from '@/platform/messages'
import { openPage } from '@/platform/pages'
import { hasPermission } from '@/platform/rights'
import type { Action, AnyRecord, Entry } from './family'

/** What a user may do with a record: buttons of its page, swipe actions of its row. */
export const offered = (actions: readonly Action<AnyRecord>[] | undefined, record: AnyRecord) =>
  (actions ?? []).filter(({ right, when }) => (!when || when(record)) && (!right || hasPermission(right)))

/** Runs actions. `done` hears that one has changed the record. */
export function useActions(done: (record: AnyRecord) => void) {
  const { sheet, shown, open } = useSheet(() => import('./EntrySheet.vue'))
  /** What is asked in the sheet. */
  const asked = shallowRef<{ entry: Entry<AnyRecord>; record: AnyRecord }>()

  async function run(action: Action<AnyRecord>, record: AnyRecord) {
    if ('opens' in action)
      return openPage(action.opens, action.query?.(record), { 'update-form': () => done(record) })
    const entry = action.asks
    if (entry.fields) {
      asked.value = { entry: { title: action.text, ...entry }, record }
      return open()
    }
    if (!(await confirm(entry.title ?? `确认${action.text}吗？`))) return
    try {
      const { msg } = await send(entry, record)
      toast(entry.done ?? (msg || '操作成功'))
      done(record)
    } catch (failure) {
      toast((failure as { msg?: string }).msg ?? '操作失败')
    }
  }

  return { sheet, shown, asked, run }
}

export const send = ({ url, body }: Entry<AnyRecord>, record: AnyRecord, values: object = {}) =>
  requestApi({ url, method: 'POST', data: { ...(body ? body(record) : { id: record.id }), ...values } })
