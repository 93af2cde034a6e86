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
 * Saves what the form of a record holds, with the state that the tapped button gives it, and closes the page. When
 * somebody has changed the record meanwhile, the form takes that over, and its user sees it first. `submitted` says that
 * somebody else has given it that state.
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

  function toSend() {
    const { raw = {}, shown } = baseline
    const sent = withRaw(encoded(), shown, raw)
    for (const [name, { sends }] of Object.entries(lines)) if (sends) sent[name] = sent[name].map(sends)
    return sent
  }

  let areLinesTold = false
  /** Takes over what somebody else has changed. What shows differently then, the user sees before he saves. */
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
  /** Lists, and texts and fields with pictures, may be written anew in each answer. Of lines the user hears once. */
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
      // What always starts from another record is always new.
      ...((!starts || starts.by) && { id }),
    }
    try {
      await (id ? api.edit(record) : api.add(record))
    } catch (failure) {
      if (closes) throw failure
      if (failure instanceof NoAnswer) throw tellUnanswered
      if ((failure as { code?: number }).code !== 409 || !raw) throw failure
      await takeOver(chosen)
      // The record is as the form has shown it: what the server refuses is about something else.
      if (baseline.version === version) throw failure
      await send(chosen)
    }
  }

  /** No answer came to the last save, which may have worked. */
  let isUnsure = false
  async function tellUnanswered() {
    isUnsure = true
    const list = listOf(family, route)
    const looks = list ? await confirm(unanswered, '系统提示', '查看') : await notice(unanswered)
    refreshPages()
    const opened = livingPages.value.find(page => page.route === list)
    // Some show several types, each in its tab.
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
    // Servers that count no versions refuse nothing that is out of date.
    const isCounted = baseline.version !== undefined
    if (isUnsure || (baseline.raw && !isCounted)) await takeOver(chosen, isCounted ? undefined : isPlain)
    await send(chosen)
    await close(undefined, given.back)
  }
  return save
}
