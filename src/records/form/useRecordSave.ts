import { recordApi } from '@/api/records'
import { NoAnswer } from '@/api/request'
import { isSame } from '@/forms/choices'
import { isHidden } from '@/forms/pipeline'
import { attempt, unanswered, useClosing, userKnows } from '@/forms/saving'
import type { Values } from '@/forms/types'
import { confirm, notice } from '@/platform/messages'
import { livingPages, openPage, refreshPages, usePage } from '@/platform/pages'
import { useUserStore } from '@/store/user'
import { meaningOf } from '@/utils/meanings'
import { money } from '@/utils/money'
import { listOf } from '../defineRecord'
import type { AnyFamily } from '../family'
import type { AnyRecord } from '../record'
import { withRaw } from './changes'
import type { useRecordForm } from './useRecordForm'

/**
 * Returns a function that saves the record with the values for the tapped button, such as `approve_status`, and closes
 * the page. If somebody else has changed the record, the form takes that over. If the user can see a difference, they
 * have to save again. `submitted` is the message if somebody else has already submitted it.
 */
export function useRecordSave(
  family: AnyFamily,
  form: ReturnType<typeof useRecordForm>,
  submitted = '该记录已提交审批',
) {
  const { id, given, fields, lines, values, stored, baseline, touched, encoded } = form
  const api = recordApi<AnyRecord>(family.api, family.calls)
  const { starts, closes } = family.form ?? {}
  const { route, query } = usePage()
  const close = useClosing()
  const user = useUserStore()

  /** The record's `title`: the texts of the title fields, in the order of the form, and the name of the user. */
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

  /** The values that the query sets. If one is undefined, an edited record keeps its own. */
  const body = () =>
    Object.fromEntries(
      Object.entries(given.body ?? {}).map(([name, value]) => [name, value ?? stored.value[name] ?? '']),
    )

  function toSend() {
    const { raw = {}, shown } = baseline
    const sent = withRaw(encoded(), shown, raw)
    for (const [name, { sends }] of Object.entries(lines)) if (sends) sent[name] = sent[name].map(sends)
    return sent
  }

  let areLinesTold = false
  /** Takes over what somebody else has changed. If that changes visible fields, it tells the user and ends the save. */
  async function takeOver(chosen: Values, isTold: (name: string) => boolean = () => true) {
    const { raw: before } = baseline
    const changed = await form.restart()
    isUnsure = false
    const { raw: now } = baseline
    const isSubmitted = (state: string) => Number(now?.[state]) > 0 && !isSame(now?.[state], before?.[state])
    if (Object.keys(chosen).some(isSubmitted)) {
      await close(submitted)
      throw userKnows
    }
    const drawn = fields.value.filter(field => !isHidden(field))
    const titled = [...drawn, ...Object.entries(lines).map(([name, { title }]) => ({ name, title }))]
    const told = titled.filter(({ name }) => changed.includes(name) && isTold(name))
    if (!told.length) return
    areLinesTold ||= told.some(({ name }) => name in lines)
    const list = (isOwn: boolean) =>
      told.flatMap(({ name, title }) => (touched.has(name) === isOwn ? `「${title}」` : [])).join('')
    const [replaced, kept] = [list(false), list(true)]
    const parts = [
      '这条记录在您填写期间有了更新。',
      replaced && `${replaced}已换成最新内容。`,
      kept && `${kept}也有改动，仍是您填写的内容。`,
      '请核对后再提交一次。',
    ]
    throw () => notice(parts.join(''))
  }
  /**
   * Whether to report that a field has changed, if the server counts no versions. Not for lists, rich texts and images:
   * they can differ in each answer. Changed lines are reported once.
   */
  function isPlain(name: string) {
    if (name in lines) return !areLinesTold
    const kind = fields.value.find(field => field.name === name)?._fc_drag_tag ?? ''
    return Object(baseline.shown[name]) !== baseline.shown[name] && !/fcEditor|Image/.test(kind)
  }

  async function send(chosen: Values): Promise<void> {
    const { raw, version } = baseline
    const record = {
      ...toSend(),
      ...body(),
      ...title(),
      ...chosen,
      ...(version !== undefined && { version }),
      // With `starts`, but no `starts.by`, the form only adds records.
      ...((!starts || starts.by) && { id }),
    }
    try {
      await (id ? api.edit(record) : api.add(record))
    } catch (failure) {
      if (closes) throw failure
      if (failure instanceof NoAnswer) throw tellUnanswered
      if ((failure as { code?: number }).code !== 409 || !raw) throw failure
      await takeOver(chosen)
      // The record hasn't changed, so the server refuses the save for another reason.
      if (baseline.version === version) throw failure
      await send(chosen)
    }
  }

  /** The last save got no answer. It may have worked. */
  let isUnsure = false
  async function tellUnanswered() {
    isUnsure = true
    const list = listOf(family, route)
    const looks = list ? await confirm(unanswered, '系统提示', '查看') : await notice(unanswered)
    refreshPages()
    const opened = livingPages.value.find(page => page.route === list)
    // Some list pages show several record types in tabs. `active` opens the tab of this one.
    const active = family.name
    if (looks && list) openPage(list, { ...(opened?.query ?? { ...query, id: undefined }), active })
  }
  async function askAgain(chosen: Values) {
    if (!(await confirm('上次提交可能已经成功，仍要再新增一条吗？'))) return
    isUnsure = false
    await attempt(() => save(chosen))
  }

  async function save(chosen: Values) {
    if (isUnsure && !id) throw () => askAgain(chosen)
    if (form.capAmounts()) throw userKnows
    // Servers that count no versions accept outdated records, so check for changes before each save.
    const isCounted = baseline.version !== undefined
    if (isUnsure || (baseline.raw && !isCounted)) await takeOver(chosen, isCounted ? undefined : isPlain)
    await send(chosen)
    await close(undefined, given.back)
  }
  return save
}
