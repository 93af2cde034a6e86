import { reasonOf } from '@/api'
import { rawOf } from '@/api/answers'
import { recordApi } from '@/api/records'
import { NoAnswer } from '@/api/request'
import { isSame } from '@/forms/choices'
import { isHidden, isWritable } from '@/forms/pipeline'
import { useClosing, userKnows } from '@/forms/saving'
import type { Values } from '@/forms/types'
import { useUserStore } from '@/store/user'
import { meaningOf } from '@/utils/meanings'
import { money } from '@/utils/money'
import type { AnyFamily } from '../family'
import type { AnyRecord } from '../record'
import { changedNames, tellChanges, withRaw } from './changes'
import type { useRecordForm } from './useRecordForm'

/**
 * Saves what the form of a record holds, with what the tapped button says of it, and closes the page. When somebody has
 * changed the record meanwhile, the user sees that first.
 */
export function useRecordSave(family: AnyFamily, form: ReturnType<typeof useRecordForm>) {
  const { id, given, fields, lines, values, stored, baseline, fetch, look, encoded, typed } = form
  const api = recordApi<AnyRecord>(family.api, family.calls)
  const { starts } = family.form ?? {}
  /** No answer came to the last save, which may have stored all that the form holds. */
  let isUnanswered = false

  const user = useUserStore()
  /** The texts of the fields that make the title, in the order of the form, and who wrote it. */
  function title() {
    const parts = family.form?.title
    if (!parts) return {}
    const named = fields.value
      .filter(({ name }) => parts.includes(name))
      .map(
        ({ name, props }) =>
          props.title || (meaningOf(name) === 'money' ? money(values[name]) : values[name]) || '',
      )
      .reduce((title, text) => (title ? `${title}_${text}` : `${text}`), '')
    return { title: `${named}_${user.userInfo?.username ?? ''}` }
  }

  /** What the query fixes; an edited record knows it itself. */
  const body = () =>
    Object.fromEntries(
      Object.entries(given.body ?? {}).map(([name, value]) => [name, value ?? stored.value[name] ?? '']),
    )

  /** The record has the wanted state of approval, and the form holds nothing that can't be compared with it. */
  function hasState(wanted: unknown) {
    const { approve_status: state = wanted } = stored.value
    const isState = Number(wanted) ? Number(state) > 0 : isSame(state, wanted)
    const compared = new Set([...fields.value.map(({ name }) => name), ...Object.keys(lines)])
    return Boolean(id) && isState && Object.keys(values).every(name => compared.has(name))
  }
  /**
   * Shows what somebody else has changed, beside all that the user has typed. He looks at it before he saves. It may have
   * been his own save, though, whose answer got lost.
   */
  async function showChanges({ approve_status: wanted }: Values) {
    const before = baseline.value.shown
    await fetch()
    const isDone = isUnanswered && !typed().length && hasState(wanted)
    isUnanswered = false
    if (isDone) return
    form.keepIfLeft()
    const drawn = fields.value.filter(field => !isHidden(field))
    const writable = drawn.filter(isWritable).map(({ name }) => name)
    const own = typed().flatMap(({ name }) => (writable.includes(name) ? name : []))
    const titled = [...drawn, ...Object.entries(lines).map(([name, { title }]) => ({ name, title }))]
    const titles = Object.fromEntries(titled.map(({ name, title }) => [name, title]))
    await tellChanges(changedNames(before, baseline.value.shown), own, titles)
    throw userKnows
  }
  /** Servers that count no versions refuse nothing that is out of date. */
  async function isOutdated() {
    const { raw, shown, version } = baseline.value
    if (!raw || version !== undefined) return false
    const now = await look().catch(failure => {
      form.keepIfLeft()
      throw failure
    })
    return changedNames(raw, rawOf(now?.start)).some(name => name in shown)
  }
  /** The record is still as the form has shown it: what the server refuses is about something else. */
  async function isUnchanged() {
    const { version } = baseline.value
    return version !== undefined && (await look())?.record.version === version
  }

  function toSend() {
    const { raw = {}, shown } = baseline.value
    const sent = withRaw(encoded(), shown, raw)
    // Lines that nobody has touched can be a record whose keys are numbers.
    for (const [name, { sends }] of Object.entries(lines))
      if (sends) sent[name] = Object.values<AnyRecord>(sent[name]).map(sends)
    return sent
  }
  const close = useClosing()
  async function send(chosen: Values) {
    const { raw, version } = baseline.value
    const record = {
      ...toSend(),
      ...body(),
      ...title(),
      ...chosen,
      ...(version !== undefined && { version }),
      // What always starts from another record is always new.
      ...((!starts || starts.by) && { id }),
    }
    try {
      await (id ? api.edit(record) : api.add(record))
    } catch (failure) {
      if (failure instanceof NoAnswer) isUnanswered = true
      else if (form.keepIfLeft()) throw failure
      if ((failure as { code?: number }).code !== 409) throw failure
      if (raw && !(await isUnchanged())) return showChanges(chosen)
      // The page before shows what has changed, such as what is still to be paid. After a save without an answer that
      // may be this very payment, which isn't to be offered again.
      if (!isUnanswered) form.keep()
      await close(reasonOf(failure))
      throw failure
    }
  }

  return async (chosen: Values) => {
    if (form.capAmounts()) throw userKnows
    if (await isOutdated()) await showChanges(chosen)
    else await send(chosen)
    await close(undefined, given.back)
  }
}
