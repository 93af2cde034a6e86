import { applies, opens, sees } from './access'
import { checkLimits, progress, submit, takeEffect } from './approval'
import type { Answer, Answers, Call, CallNames, Kind } from './declarations'
import { check, type Field } from './fields'
import { list } from './search'
import { amount, type Data, ids, linesOf, Refusal, refuse } from './values'
import { keptFor } from './view'

export type Run = (call: Call) => unknown

/** An answer with its checks: the right that it names, or else `usual`, and then `about`, which checks the record. */
export const guarded = (answer: Answer, usual: Run, about: Run = () => {}): Run => {
  const [check, run] =
    typeof answer === 'function' ? [usual, answer] : [(call: Call) => call.need(answer[0]), answer[1]]
  return call => {
    check(call)
    about(call)
    return run(call)
  }
}

/** The answers of a record type, by path: the five usual calls and its further ones. */
export function answersOf(kind: Kind): { readonly [path: string]: Run } {
  const reads = { list: (call: Call) => list(call, kind, call.shown(kind.marking), call.body), ...kind.reads }
  const actions: Answers = {
    add: (call: Call) => {
      const add = (sent: Data) => save(call, kind, sent)
      return Array.isArray(call.body) ? call.body.map(add) : add(call.body)
    },
    edit: (call: Call) => save(call, kind, call.body, call.record(kind.marking, call.body.id)),
    del: ['', (call: Call) => remove(call, kind)],
    ...kind.actions,
  }
  const read =
    (path: string): Run =>
    call => {
      const reason = `Needs ${[kind.rights.see ?? 'a right that the type names', ...kind.choosers].join(' or ')}`
      const isOpen = path === 'list' ? applies : opens
      if (!isOpen(call, kind)) throw new Refusal('没有查看权限', 0, 200, reason)
    }
  const { see = [], add, edit, del } = kind.rights
  const rights = new Map(Object.entries({ add, edit, del }))
  const change =
    (path: string): Run =>
    call =>
      call.need(rights.has(path) ? rights.get(path) : [see, edit ?? []].flat())
  /** Refuses changes if the user may not see the record, or has seen an older version of it. */
  const seen: Run = call => {
    const record = call.find(kind.marking, call.body.id || call.id)
    if (!(record ? sees(call, kind, record) : applies(call, kind))) refuse('没有查看权限')
    if (record) call.needSeen(record)
  }
  return {
    look: call => look(call, kind),
    ...Object.fromEntries(Object.entries(reads).map(([path, answer]) => [path, guarded(answer, read(path))])),
    ...Object.fromEntries(
      Object.entries(actions).map(([path, answer]) => [path, guarded(answer, change(path), seen)]),
    ),
  }
}

const methods = new Map(Object.entries({ list: 'POST', look: 'GET', add: 'POST', edit: 'POST', del: 'POST' }))
/** These answers by the paths that pages call, each with its HTTP method if it accepts only one. */
export const routesOf = (kind: Kind) =>
  Object.entries(answersOf(kind)).flatMap(([path, run]) => {
    const name = kind.calls?.[path as keyof CallNames] ?? path
    const method = path === 'del' && kind.calls?.deletes === 'path' ? 'GET' : methods.get(path)
    return name ? [{ name, run, ...(method && { method }) }] : []
  })

/** One record with its approval. Opening it marks the messages about it as read. */
function look(call: Call, kind: Kind) {
  const record = call.record(kind.marking, call.id || call.body.id)
  if (!sees(call, kind, record)) refuse('没有查看权限')
  call.database.run(
    'UPDATE messages SET unread = 0 WHERE user = ? AND record = ?',
    call.session.user,
    record.id,
  )
  const way = progress(call, record, kind.marking)
  // The applicant is the one who submitted the record last, even if its `creator` has changed since.
  const [applicant] = way.process_node.findLast(node => node.is_over === -1)?.from_admin_info ?? []
  const { username, photo_url } = applicant ?? call.find('admin_user', record.creator) ?? {}
  return { ...record, start_info: { username, fileurl: photo_url }, ...way }
}

/** Saves what a form sends, and submits it if the form asks for that. */
function save(call: Call, kind: Kind, sent: Data, before?: Data) {
  if (before) demand(call, kind, before, 'is_edit', lockedFor(before))
  const { firm_id, department_id } = call.user
  const stored = before ? JSON.parse(call.row(before).data) : { firm_id, department_id, ...kind.state }
  const accepted = Object.entries(sent).filter(([name]) => kind.accepts.has(name))
  const values = withLineIds(call, kind, { ...stored, ...Object.fromEntries(accepted) }, stored)
  if (before && kind.tree && above(call, kind, values).has(before.id)) refuse('上级不能是自己或自己的下级')
  const approval = kind.approvers.length > 0
  const isSubmitted = String(sent.approve_status) === '1'
  checkAll(call, kind, values, approval && !isSubmitted, stored)
  kind.beforeSave?.(values, call, before)

  const next = { ...values, approve_status: approval ? 0 : -99 }
  const record = before ? call.change(before, next) : call.add(kind.marking, next)
  kind.afterSave?.(record, call, before)
  if (approval && isSubmitted) submit(call, kind, record)
  if (!approval) (before ? checkLimits : takeEffect)(call, kind, record)
  return { id: record.id }
}

function checkAll(call: Call, { checks }: Kind, values: Data, isDraft: boolean, stored: Data) {
  const checkOne = (field: Field, values: Data, known: readonly Data[]) => {
    take(field, values, isDraft)
    needShown(call, field, values[field.name], known)
  }
  for (const field of checks.record) checkOne(field, values, [stored])
  for (const [name, fields] of Object.entries(checks.lines)) {
    const known = linesOf(stored[name])
    for (const [place, line] of values[name].entries())
      for (const field of fields)
        checkOne({ ...field, title: `第${place + 1}行的${field.title}` }, line, known)
  }
}
/**
 * Refuses a choice that was deleted while the form was open. Also refuses a record that the user may not see, because a
 * reference would reveal its contents, unless it was already saved here.
 */
function needShown(call: Call, { name, to = [], title }: Field, value: unknown, known: readonly Data[]) {
  const types = [to].flat().flatMap(type => call.kinds.get(type) ?? [])
  for (const id of types.length ? ids(value) : []) {
    const kind = types.find(({ marking }) => call.find(marking, id)) ?? refuse(`${title}已被删除，请重新选择`)
    const isNew = () => !known.some(other => ids(other[name]).includes(id))
    if (!sees(call, kind, call.record(kind.marking, id)) && isNew()) refuse(`没有查看${title}的权限`)
  }
}
/** Checks a value, and gives yuan two decimals: titles show them as they are stored. */
function take(field: Field, values: Data, isDraft: boolean) {
  const value = values[field.name]
  check(field, value, isDraft)
  if (field.decimals === 2 && value) values[field.name] = amount(value).toFixed(2)
}

/** The ids of all entries above this one in the tree. */
function above(call: Call, { marking }: Kind, { pid }: Data) {
  const found = new Set<number>()
  let entry = call.find(marking, pid)
  while (entry && !found.has(entry.id)) {
    found.add(entry.id)
    entry = call.find(marking, entry.pid)
  }
  return found
}

/** Refuses a change that the record's buttons don't offer, and gives the reason. */
function demand(call: Call, kind: Kind, record: Data, flag: 'is_edit' | 'is_del', reason: string) {
  if (!sees(call, kind, record)) refuse('没有查看权限')
  if (record.btn[flag]) return
  // `row` refuses shared records with its own message: only the first company may change them.
  call.row(record)
  refuse(reason)
}
/** Why a record can't be edited. */
function lockedFor({ approve_status }: Data) {
  if (approve_status === 1) return '审批中的记录不能修改，请先撤回'
  return approve_status === 99 ? '已审批通过的记录不能修改' : '只能修改自己创建的记录'
}

/** Gives each new line an id and keeps those of the others, because other records refer to single lines. */
function withLineIds(call: Call, kind: Kind, values: Data, stored: Data) {
  for (const field of Object.keys(kind.lines)) {
    const known = new Map(linesOf(stored[field]).map(({ id }) => [String(id), id]))
    values[field] = linesOf(values[field]).map(line => ({
      ...line,
      id: known.get(String(line.id)) ?? call.database.nextId(),
    }))
  }
  return values
}

function remove(call: Call, kind: Kind) {
  const { ids: sent } = call.body
  const named = { path: call.id, nested: sent?.ids, plain: sent }
  const wanted = ids(named[kind.calls?.deletes ?? 'plain'])
  if (!wanted.length) refuse('请选择要删除的记录')
  for (const id of wanted) {
    const record = call.record(kind.marking, id)
    call.need(kind.rights.del)
    demand(call, kind, record, 'is_del', keptFor(call, kind, record) || '只能删除自己创建的记录')
    if (wanted.length === 1) call.needSeen(record)
    kind.beforeDelete?.(record, call)
    call.remove(record)
  }
  call.message = '删除成功'
}
