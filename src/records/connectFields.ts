import { watch, watchEffect } from 'vue'
import { reasonOf } from '@/api'
import { openPicker, summarize } from '@/forms/pickers'
import { isHidden } from '@/forms/pipeline'
import type { FormFieldSetting, Values } from '@/forms/types'
import { toast } from '@/platform/messages'
import { capped } from '@/utils/money'
import type { AnyFamily, AnyRecord } from './family'
import type { AnyField, AnyFields, Options } from './fields'
import { withoutNames } from './texts'
import { fillFields, startFields, write } from './values'

/** Tells what is missing before a picker can be opened. True when something is. */
export function isBlocked({ needs = {} }: Pick<AnyField, 'needs'>, values: Values) {
  const missing = Object.keys(needs).find(name => !values[name] || values[name] === '0')
  if (missing) toast(needs[missing])
  return Boolean(missing)
}

const tell = (failure: unknown) => toast(reasonOf(failure))

/**
 * Brings a form's fields to life: their options, the pickers with what a choice fills and clears, and the rules by
 * which fields depend on each other. Returns the function that takes amounts down to the largest allowed, and says so. It
 * gives true in the tap that has lowered one: the user has to read the new amount before he can send it.
 */
export function connectFields(
  fields: FormFieldSetting[],
  values: Values,
  declared: AnyFields,
  { rules, editing = false }: { rules?: AnyFamily['rules']; editing?: boolean } = {},
) {
  const byName = new Map(fields.map(field => [field.name, field]))
  const empty = (name: string) => write(fields, values, name, Array.isArray(values[name]) ? [] : '')

  /** What was chosen for a field doesn't outlast it, nor what followed from that. */
  const dependents = (name: string) => [
    ...(declared[name]?.clears ?? []),
    ...Object.keys(declared).filter(other => declared[other]?.needs?.[name]),
  ]
  function emptyBelow(name: string, seen = new Set([name])) {
    for (const other of dependents(name)) {
      if (seen.has(other)) continue
      empty(other)
      emptyBelow(other, seen.add(other))
    }
  }

  function choose(name: string, field: AnyField) {
    const picker = typeof field.from === 'function' ? field.from(values) : field.from
    if (isBlocked(field, values) || !picker) return
    openPicker(picker, { ids: values[name], ...field.query?.(values) }, records => {
      const { ids, names } = summarize(picker, records)
      if (ids !== String(values[name] ?? '')) emptyBelow(name)
      write(fields, values, name, ids, names)
      void fill(name, field, records[0])
    })
  }

  /** A field that a choice fills takes along what belonged to its old value, like one that the user changes. */
  function take(name: string, fills: Parameters<typeof fillFields>[2] = {}, chosen: AnyRecord) {
    const before = { ...values }
    fillFields(fields, values, fills, chosen)
    const filled = Object.keys(fills)
    for (const other of filled)
      if (String(values[other] ?? '') !== String(before[other] ?? ''))
        emptyBelow(other, new Set([name, ...filled]))
  }

  async function fill(name: string, { fills }: AnyField, chosen: AnyRecord) {
    if (typeof fills !== 'function') return take(name, fills, chosen)
    const ids = values[name]
    try {
      const found = await fills(chosen, values)
      const own = withoutNames(found).map(field => [field, field])
      // Something else may have been chosen meanwhile.
      if (values[name] === ids) take(name, Object.fromEntries(own), found)
    } catch (failure) {
      tell(failure)
    }
  }

  const offer = (setting: FormFieldSetting, load: () => Promise<Options>) =>
    load().then(options => {
      setting.options = [...options]
    }, tell)

  for (const [name, field] of Object.entries(declared)) {
    const setting = byName.get(name)
    if (!setting || !field) continue
    const { kind, options, signed, fixed, from, placeholder } = field
    if (kind) setting._fc_drag_tag = kind
    if (signed) setting.props.signed = true
    if (placeholder) setting.props.placeholder = placeholder
    if (typeof options === 'function') void offer(setting, options)
    else if (options) setting.options = [...options]
    if (fixed === true || (fixed && editing)) setting.props.valuedisabled = true
    if (from)
      setting.props.pick = {
        open: () => choose(name, field),
        clear() {
          empty(name)
          emptyBelow(name)
        },
      }
    else if (dependents(name).length)
      watch(
        () => values[name],
        () => emptyBelow(name),
      )
  }

  if (rules) {
    const usual = new Map(
      fields.map(({ name, required, props }) => [name, { ...props, required, value: values[name] }]),
    )
    const absent = new Set<string>()
    watchEffect(() => {
      for (const [name, rule] of Object.entries(rules(values))) {
        const field = byName.get(name)
        const own = usual.get(name)
        if (!field || !own) continue
        field.props.disabled = rule === 'hidden' || rule === 'absent' || Boolean(own.disabled)
        field.props.valuedisabled = rule === 'fixed' || Boolean(own.valuedisabled)
        field.required = rule === 'required' || own.required
        if (rule === 'absent') {
          absent.add(name)
          empty(name)
        } else if (absent.delete(name)) {
          // What another record has filled in is what the field starts with from then on.
          if (values[name]) Object.assign(own, { value: values[name], title: field.props.title })
          else if (own.value) write(fields, values, name, own.value, own.title)
          else startFields([field], values, declared)
        }
      }
    })
  }

  let isLowered = false
  return function capAmounts() {
    for (const [name, { max } = {}] of Object.entries(declared)) {
      const field = byName.get(name)
      if (!max || !field || isHidden(field)) continue
      const allowed = capped(values[name], typeof max === 'function' ? max(values) : values[max])
      if (allowed === values[name]) continue
      values[name] = allowed
      isLowered = true
      for (const next of ['pointerdown', 'keydown'])
        addEventListener(next, () => (isLowered = false), { once: true, capture: true })
      toast(`${field.title}最多${allowed}，已为您调低，请核对`)
    }
    return isLowered
  }
}
