import { reactive, watch, watchEffect } from 'vue'
import { getFormSetting } from '@/api'
import { openPicker, summarize } from '@/forms/pickers'
import { encodeFormValues, normalizeFormFields } from '@/forms/pipeline'
import type { Attachment, FormFieldSetting, Values } from '@/forms/types'
import { toast } from '@/platform/messages'
import { capped } from '@/utils/money'
import type { AnyFamily, AnyField, AnyFields, AnyOwnFields, AnyRecord, Inserts } from './family'
import { nameKey, textOf } from './texts'

/* The fields of a form or a detail page: what the server's settings say, completed by the declaration. */

/** What a file field shows of a record: the list that belongs to its ids. */
export const filesOf = (record: AnyRecord, name: string): Attachment[] => record[listKey(name)] ?? []
const listKey = (name: string) => name.replace(/_id$/, '_list')

/** Fields that the client holds itself. */
export const ownFields = (fields: AnyOwnFields): FormFieldSetting[] =>
  normalizeFormFields(
    Object.entries(fields).map(([name, { title, kind = 'input', required, value = '' }]) => ({
      id: name,
      name,
      title,
      _fc_drag_tag: kind,
      required,
      value: typeof value === 'function' ? value() : value,
    })),
  )

/** The server's fields of a record type, unless the client holds its own. */
export async function loadFields(marking: string | undefined, own?: AnyOwnFields) {
  if (own) return ownFields(own)
  const { data } = await getFormSetting({ marking })
  return normalizeFormFields(data?.custom_set ?? [])
}

/** Puts read-only fields behind the nth of the others. Their texts follow the values. */
export function insertFields(
  fields: FormFieldSetting[],
  inserts: Inserts<AnyRecord> = {},
  values: AnyRecord,
  declared?: AnyFields,
) {
  for (const [after, rows] of Object.entries(inserts).reverse()) {
    const inserted = Object.entries(rows).map(([title, text]): FormFieldSetting => {
      const props = reactive({ title: '' })
      watchEffect(() => {
        props.title = String(textOf(values, text, declared) ?? '')
      })
      const name = typeof text === 'string' ? text : title
      return {
        id: name,
        name,
        title,
        _fc_drag_tag: 'disabledInputTitle',
        value: '',
        props,
        options: [],
        required: false,
      }
    })
    fields.splice(Number(after), 0, ...inserted)
  }
}

/** The values as the server stores them, with the names of who and what was chosen and the files behind the ids. */
export function withNames(fields: FormFieldSetting[], values: Values): Values {
  const beside = fields.flatMap(({ name, props, _fc_drag_tag: kind }) => {
    if (kind === 'CustomFileUpload') return [[listKey(name), values[name]]]
    if (kind === 'CustomImageUpload') return [[listKey(name), props.title]]
    const isChosen = props.pick || kind === 'userNameSelect' || kind === 'elTreeSelect'
    return isChosen ? [[nameKey(values, name) ?? `${name}_name`, props.title ?? '']] : []
  })
  return { ...encodeFormValues(fields, values), ...Object.fromEntries(beside) }
}

/** Tells what is missing before a picker can be opened. True when something is. */
export function isBlocked({ needs = {} }: Pick<AnyField, 'needs'>, values: Values) {
  const missing = Object.keys(needs).find(name => !values[name] || values[name] === '0')
  if (missing) toast(needs[missing])
  return Boolean(missing)
}

function write(
  fields: FormFieldSetting[],
  values: Values,
  name: string,
  value: unknown,
  title: unknown = '',
) {
  values[name] = value
  const field = fields.find(field => field.name === name)
  if (field) field.props.title = title
}

/** Fills fields from another record, each with the name that it has there. */
export function fillFields(
  fields: FormFieldSetting[],
  values: Values,
  fills: AnyField['fills'] = {},
  record: AnyRecord,
) {
  for (const [target, text] of Object.entries(fills)) {
    const key = typeof text === 'string' && nameKey(record, text)
    const value = typeof text === 'string' ? record[text] : text(record)
    write(fields, values, target, value ?? '', key ? record[key] : '')
  }
}

/**
 * Brings a form's fields to life: their options, the pickers with what a choice fills and clears, and the rules by
 * which fields depend on each other. Returns the function that takes amounts down to the largest allowed.
 */
export function connectFields(
  fields: FormFieldSetting[],
  values: Values,
  declared: AnyFields,
  { rules, editing = false }: { rules?: AnyFamily['rules']; editing?: boolean } = {},
) {
  const byName = new Map(fields.map(field => [field.name, field]))
  const clear = ({ clears = [] }: AnyField) => {
    for (const name of clears) write(fields, values, name, '')
  }

  function choose(name: string, field: AnyField) {
    const picker = typeof field.from === 'function' ? field.from(values) : field.from
    if (isBlocked(field, values) || !picker) return
    openPicker(picker, { ids: values[name], ...field.query?.(values) }, records => {
      const { ids, names } = summarize(picker, records)
      clear(field)
      write(fields, values, name, ids, names)
      fillFields(fields, values, field.fills, records[0])
    })
  }

  for (const [name, field] of Object.entries(declared)) {
    const setting = byName.get(name)
    if (!setting) continue
    const { kind, options, fixed, from } = field
    if (kind) setting._fc_drag_tag = kind
    if (typeof options === 'function')
      options().then(
        found => {
          setting.options = [...found]
        },
        () => {},
      )
    else if (options) setting.options = [...options]
    if (fixed === true || (fixed && editing)) setting.props.valuedisabled = true
    if (from) {
      const empty = () => {
        write(fields, values, name, '')
        clear(field)
      }
      setting.props.pick = { open: () => choose(name, field), clear: empty }
    } else if (field.clears) {
      watch(
        () => values[name],
        () => clear(field),
      )
    }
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
          write(fields, values, name, '')
        } else if (absent.delete(name) && !values[name]) write(fields, values, name, own.value, own.title)
      }
    })
  }

  return function capAmounts() {
    for (const [name, { max }] of Object.entries(declared))
      if (max) values[name] = capped(values[name], values[max])
  }
}
