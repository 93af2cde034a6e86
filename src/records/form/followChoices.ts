import { watch } from 'vue'
import { isSame } from '@/forms/choices'
import { openPicker, summarize } from '@/forms/pickers'
import { isHidden, isWritable } from '@/forms/pipeline'
import type { FormFieldSetting, Values } from '@/forms/types'
import { confirm, toast } from '@/platform/messages'
import { topPage } from '@/platform/pages'
import type { AnyField, AnyFields } from '../fields'
import type { AnyRecord } from '../record'
import { withoutNames } from '../shown/texts'
import { startReading } from './reading'
import { fillFields, startFields, write } from './values'

type Fills = Parameters<typeof fillFields>[2]

const isNone = (value: unknown) => !value || value === '0'

/** Whether a field that the picker needs is still empty. Tells the user which one. */
export function isBlocked({ needs = {} }: Pick<AnyField, 'needs'>, values: Values) {
  const missing = Object.keys(needs).find(name => isNone(values[name]))
  if (missing) toast(needs[missing])
  return Boolean(missing)
}

/**
 * Updates a form when the user chooses something else. Fields that depend on the choice (`clears` and `needs`) are
 * emptied, such as the contract of a project, and so are the read-only and hidden fields that they have filled. All
 * others stay. `noted` is called for each field that a choice has filled or emptied.
 */
export function followChoices(
  fields: FormFieldSetting[],
  values: Values,
  declared: AnyFields,
  noted: (field: FormFieldSetting) => void,
) {
  const byName = new Map(fields.map(field => [field.name, field]))
  const empty = (name: string) => write(fields, values, name, Array.isArray(values[name]) ? [] : '')
  /** The old values of fields that the user has cleared. Dependent fields stay until something else is chosen. */
  const cleared = new Map<string, unknown>()
  const held = (name: string) => (isNone(values[name]) ? cleared.get(name) : values[name])
  function drop(name: string) {
    cleared.delete(name)
    empty(name)
    const field = byName.get(name)
    if (!field) return
    // A fixed field gets its start value back.
    if (declared[name]?.fixed) startFields([field], values, declared)
    noted(field)
  }
  function clear(name: string) {
    const before = held(name)
    drop(name)
    cleared.set(name, before)
  }

  const dependents = (name: string) => [
    ...(declared[name]?.clears ?? []),
    ...Object.keys(declared).filter(other => declared[other]?.needs?.[name]),
  ]
  /**
   * The fields that a choice has filled and the user can't clear. Without a choice, hidden ones don't count: the user
   * may have filled them before they were hidden.
   */
  const lockedBy = (name: string) =>
    Object.keys(declared[name]?.fills ?? {}).filter(filled => {
      const field = byName.get(filled)
      return field && (!isWritable(field) || (isHidden(field) && !isNone(held(name))))
    })
  /** Adds fields to `found`, with all that depend on them. Fields that were never chosen have no dependents. */
  function collect(names: readonly string[], found: Set<string>) {
    for (const name of names)
      if (!found.has(name))
        collect([...lockedBy(name), ...(isNone(held(name)) ? [] : dependents(name))], found.add(name))
    return found
  }
  /** All fields and lines that depend on a field, directly or not, except those that the same choice has `filled`. */
  const allDependents = (name: string, filled = [name]) =>
    [...collect(dependents(name), new Set(filled))].filter(other => !filled.includes(other))

  const hasDependentLines = (name: string) =>
    allDependents(name).some(
      other => !byName.has(other) && Array.isArray(values[other]) && values[other].length,
    )
  /** Asks the user before typed lines are removed. */
  async function mayDropLines(name: string, form = topPage.value) {
    // The picker above the form has to close first: the question would close with it.
    while (topPage.value !== form) await new Promise(done => watch(topPage, done, { once: true }))
    return confirm(`更换${byName.get(name)?.title}会清空已填写的明细，是否继续？`)
  }

  /** Fills fields for a choice. If one gets another value, the fields that depend on it are emptied. */
  function fill(choice: string, fills: Fills = {}, record: AnyRecord = {}) {
    const names = Object.keys(fills)
    const before = Object.fromEntries(names.map(name => [name, held(name)]))
    fillFields(fields, values, fills, record)
    for (const name of names) {
      const field = byName.get(name)
      if (field) noted(field)
      if (!isSame(values[name], before[name])) allDependents(name, [choice, ...names]).forEach(drop)
    }
  }

  const reading = startReading()
  function fillFor(name: string, { fills }: AnyField, chosen: AnyRecord) {
    if (typeof fills !== 'function') return fill(name, fills, chosen)
    const before = { ...values }
    // Ignore the answer if the choice has changed meanwhile, and keep fields that the user has filled in since.
    const isChosen = () => values[name] === before[name]
    const isFree = (own: string) => isNone(values[own]) || isSame(values[own], before[own])
    async function take(part: AnyRecord | Promise<AnyRecord>) {
      const found = await part
      const names = withoutNames(found).filter(isFree)
      if (isChosen()) fill(name, Object.fromEntries(names.map(own => [own, own])), found)
    }
    void reading.start(name, async () => {
      if (isChosen()) await Promise.all([fills(chosen, values)].flat().map(take))
    })
  }

  const pickerOf = ({ from }: AnyField) => (typeof from === 'function' ? from(values) : from)
  /** The name of the project to which a picker is limited. */
  const projectName = ({ project_id, project = project_id }: AnyRecord = {}) =>
    fields.find(
      ({ name }) =>
        isSame(values[name], project) && /^(tender_)?project$/.test(pickerOf(declared[name] ?? {}) ?? ''),
    )?.props.title

  function choose(name: string, field: AnyField, names?: string) {
    const picker = pickerOf(field)
    if (isBlocked(field, values) || !picker) return
    const form = topPage.value
    const narrowed: AnyRecord | undefined = field.query?.(values)
    const query = { ids: values[name], names, project_name: projectName(narrowed), ...narrowed }
    openPicker(picker, query, async records => {
      const { ids, names } = summarize(picker, records)
      const isOther = !isNone(held(name)) && !isSame(held(name), ids)
      if (isOther && hasDependentLines(name) && !(await mayDropLines(name, form))) return
      if (isOther) allDependents(name).forEach(drop)
      write(fields, values, name, ids, names)
      if (records[0]) fillFor(name, field, records[0])
    })
  }

  /** Like `choose`, for a field without a picker, which the user changes directly. */
  function follow(name: string) {
    if (!dependents(name).length) return
    let before = values[name]
    watch(
      () => values[name],
      async value => {
        if (isSame(value, before)) return
        if (hasDependentLines(name) && !(await mayDropLines(name))) {
          values[name] = before
          return
        }
        before = value
        allDependents(name).forEach(drop)
      },
    )
  }

  return { empty, fill, choose, clear, follow, finish: reading.finish }
}
