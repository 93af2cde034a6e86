import { watchEffect } from 'vue'
import { isSame } from '@/forms/choices'
import { listFirms } from '@/forms/loadDepartments'
import { offerLater } from '@/forms/offerLater'
import { isHidden } from '@/forms/pipeline'
import type { Choice, FormFieldSetting, Values } from '@/forms/types'
import { toast } from '@/platform/messages'
import { capped } from '@/utils/money'
import type { AnyFamily } from '../family'
import type { AnyFields, Options } from '../fields'
import { followChoices } from './followChoices'
import { startFields, write } from './values'

/**
 * Connects the fields of a form as declared: options, pickers, what a choice fills and clears, and the rules. Returns
 * `fill`, which fills fields from another record, `finish`, which waits for values that choices still have to fill in,
 * and `capAmounts`, which lowers amounts that are too large.
 */
export function connectFields(
  fields: FormFieldSetting[],
  values: Values,
  declared: AnyFields,
  { rules, editing = false }: { rules?: AnyFamily['rules']; editing?: boolean } = {},
) {
  const byName = new Map(fields.map(field => [field.name, field]))
  /** The properties of each field without the rules, and the value that it gets when it is no longer `absent`. */
  const usual = new Map<string, Values>()
  const choices = followChoices(fields, values, declared, ({ name, props }) =>
    Object.assign(usual.get(name) ?? {}, { value: values[name], title: props.title }),
  )

  for (const [name, field] of Object.entries(declared)) {
    const setting = byName.get(name)
    if (!setting || !field) continue
    const { kind, options, signed, kept, fixed, from, placeholder } = field
    if (kind) setting._fc_drag_tag = kind
    if (signed) setting.props.signed = signed
    if (placeholder) setting.props.placeholder = placeholder
    if (typeof options === 'function') void loadOptions(setting, options)
    else if (options) {
      // Keep the options that a company has added.
      const isKnown = ({ value }: Choice) => options.some(option => isSame(option.value, value))
      setting.options = [...options, ...setting.options.filter(option => !isKnown(option))]
    }
    if (fixed === true || (fixed && editing)) setting.props.valuedisabled = true
    if (from)
      setting.props.pick = {
        open: names => choices.choose(name, field, names),
        ...(!kept && { clear: () => choices.clear(name) }),
      }
    else choices.follow(name)
  }
  // The settings can lack the list of companies.
  const company = byName.get('firm_id')
  if (company?._fc_drag_tag === 'elTreeSelect' && !company.options.length)
    void loadOptions(company, listFirms)

  const absent = new Set<string>()
  function follow(rule: Rule, field: FormFieldSetting, own: Values) {
    const { name } = field
    field.props.disabled = /hidden|unasked|absent/.test(rule ?? '') || Boolean(own.disabled)
    field.props.valuedisabled = rule === 'fixed' || Boolean(own.valuedisabled)
    const returns = rule !== 'absent' && absent.delete(name)
    if (returns) own.required = false
    field.required = rule === 'required' || (rule !== 'optional' && own.required)
    if (rule === 'absent') {
      absent.add(name)
      choices.empty(name)
      // 0 means that no user is chosen.
      if (field._fc_drag_tag === 'userNameSelect') values[name] = 0
    } else if (returns) {
      if (own.value) write(fields, values, name, own.value, own.title)
      else startFields([field], values, declared)
    }
  }
  if (rules) {
    for (const { name, required, props } of fields)
      usual.set(name, { ...props, required, value: values[name] })
    watchEffect(() => {
      for (const [name, rule] of Object.entries(rules(values))) {
        const field = byName.get(name)
        const own = usual.get(name)
        if (field && own) follow(rule, field, own)
      }
    })
  }

  const capAmounts = useCaps(byName, values, declared)
  return { capAmounts, fill: choices.fill, finish: choices.finish }
}

type Rule = ReturnType<NonNullable<AnyFamily['rules']>>[string]

const loadOptions = (setting: FormFieldSetting, load: () => Promise<Options>) =>
  offerLater(setting.props, async () => {
    setting.options = [...(await load())]
  })()

/**
 * Lowers amounts to the largest allowed, and tells the user. Stored amounts stay until they or their limits change.
 * After lowering one, it returns true until the next tap or key: the tap that leaves the field can be on the save
 * button, but the user has to see the new amount before it is saved.
 */
function useCaps(byName: ReadonlyMap<string, FormFieldSetting>, values: Values, declared: AnyFields) {
  let isLowered = false
  return () => {
    const stored: Values = Object.fromEntries([...byName].map(([name, { value }]) => [name, value]))
    for (const [name, { max } = {}] of Object.entries(declared)) {
      const field = byName.get(name)
      if (!max || !field || isHidden(field)) continue
      const limitIn = (held: Values) => (typeof max === 'function' ? max(held) : held[max])
      const limit = limitIn(values)
      if (isSame(values[name], stored[name]) && isSame(limit, limitIn(stored))) continue
      const allowed = capped(values[name], limit)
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
