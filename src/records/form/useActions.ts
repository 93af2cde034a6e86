import { attempt } from '@/forms/saving'
import { useSheet } from '@/forms/useSheet'
import { confirm, toast } from '@/platform/messages'
import { openPage } from '@/platform/pages'
import { hasPermission } from '@/store/rights'
import type { Action, Entry } from '../actions'
import type { AnyRecord } from '../record'
import { send } from './useEntry'

/** The actions that the user may run on a record. */
export const offered = (actions: readonly Action<AnyRecord, AnyRecord>[] | undefined, record: AnyRecord) =>
  (actions ?? []).filter(({ right, when }) => (!when || when(record)) && (!right || hasPermission(right)))

/**
 * Runs actions. `changed` fetches the record again after an action. The page is locked until then, so that the next
 * action applies to what the user sees. `saved` is called when a page that an action has opened saves something.
 */
export function useActions(changed: (record: AnyRecord) => unknown, saved?: (record: AnyRecord) => void) {
  const sheet = useSheet<{
    entry: Entry<AnyRecord>
    record: AnyRecord
    start: AnyRecord
    onDone: () => unknown
    onLeave: (entered: AnyRecord) => void
  }>(() => import('./EntrySheet.vue'))
  /** The last input of each action, by its text. */
  const entered = new Map<string, AnyRecord>()

  async function carryOut(entry: Entry<AnyRecord>, record: AnyRecord) {
    const { msg } = await send(entry, record)
    await changed(record)
    toast(entry.done ?? (msg || '操作成功'))
  }

  async function run(action: Action<AnyRecord, AnyRecord>, record: AnyRecord, page?: AnyRecord) {
    if ('opens' in action) {
      const { opens, query = ({ id, version }) => ({ id, version }) } = action
      return openPage(opens, query(record, page), saved && { 'update-form': () => saved(record) })
    }
    const entry = { title: action.text, ...action.asks }
    if (entry.fields) {
      const { text } = action
      const start = entry.keeps && entered.get(text)
      return sheet.open({
        entry,
        record,
        start,
        onDone: () => changed(record),
        onLeave: values => entered.set(text, values),
      })
    }
    const { title = `确认${action.text}吗？` } = action.asks
    if (title && !(await confirm(title))) return
    const isDone = await attempt(() => carryOut(entry, record), title ? `${action.text}失败` : undefined)
    // The server refused: somebody else may have done it already.
    if (isDone === false) changed(record)
  }

  return { sheet, run }
}
