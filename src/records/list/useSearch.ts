import { getCurrentScope, reactive, ref, shallowRef } from 'vue'
import { getTableSetting, reasonOf } from '@/api'
import { listDictionary } from '@/api/dictionaries'
import { listFirms } from '@/forms/loadDepartments'
import { offerLater } from '@/forms/offerLater'
import { pickInto } from '@/forms/pickers'
import { isDictionary } from '@/forms/pickerTable'
import type { Choice, FieldPick, TableSettingEntry, Values } from '@/forms/types'
import { idle } from '@/platform/idle'
import { toast } from '@/platform/messages'
import { approveStatusOptions } from '@/utils/labels'
import { setPidOptions } from '@/utils/trees'
import type { AnyField, AnyFields, AnyOwnFields } from '../fields'
import type { Query } from '../record'
import { declaredFields } from '../shown/pageFields'
import { isEmpty, nameKey } from '../shown/texts'

/** If no date range has names for its ends, the first of these in the search is sent as start_time and end_time. */
const usualDates = ['time', 'createtime']

const ownEntries = (fields: AnyOwnFields): TableSettingEntry[] =>
  Object.entries(fields).map(([prop, { title = '', kind = 'input', value, placeholder } = {}]) => ({
    prop,
    label: title,
    placeholder,
    inquireType: kind,
    // A getter, because start values such as the current year can change while the page is open.
    get usual() {
      return typeof value === 'function' ? value({}) : value
    },
  }))

/** Where the search fields come from: the server's settings of a record type, or fields declared by the app. */
interface Searched {
  marking?: string | undefined
  search?: AnyOwnFields | undefined
  /** Search fields to leave out. */
  without?: readonly string[] | undefined
  fields?: AnyFields | undefined
  /** The pickers of the search allow one record, not several. */
  single?: boolean
  /** Called when the server's settings contain start values: the list has to be searched again with them. */
  again?: () => unknown
  /** The first search of the list. The settings are fetched after it, so that the list appears sooner. */
  first?: () => Promise<unknown>
}

/** The fields of a search with their values, and the filter that results from them. */
export function useSearch(
  { marking, search: own, without = [], fields, single, again, first }: Searched,
  preset: Query = {},
  /** The part of the filter that the user can't change. The caller adds it to every search. */
  fixed: Query = {},
) {
  const scope = getCurrentScope()
  const declared = declaredFields(own, fields)
  const entries = ref<TableSettingEntry[]>([])
  const names = Object.keys(preset).map(prop => nameKey(preset, prop))
  const values = reactive<Values>(
    Object.fromEntries(Object.entries(preset).filter(([prop]) => !names.includes(prop))),
  )

  /** Fetches fields and options that the search panel still lacks; undefined when it has all of them. */
  const retry = shallowRef<() => Promise<void>>()
  let loading: Promise<void> | undefined
  const load = () => {
    loading ??= fetch().finally(() => {
      loading = undefined
    })
    return loading
  }
  async function fetch() {
    try {
      begin(own ? ownEntries(own) : await fetchEntries())
      retry.value = lacks() ? complete : undefined
    } catch (failure) {
      retry.value = complete
      toast(reasonOf(failure))
    }
  }
  async function complete() {
    if (!entries.value.length) await load()
    await Promise.all(entries.value.map(entry => entry.retry?.()))
    if (entries.value.length && !lacks()) retry.value = undefined
  }
  const lacks = () => entries.value.some(entry => entry.retry)

  function offer(entry: TableSettingEntry, options: readonly Choice[]) {
    entry.options = [...options]
    if (options.some(({ children }) => children?.length)) entry.inquireType = 'elTreeSelect'
    delete entry.retry
  }
  /** Fetches the options of a field when the user opens the panel or the field. */
  const find = (entry: TableSettingEntry, options: () => Promise<readonly Choice[]>) =>
    offerLater(entry, async () => offer(entry, await options()))

  async function fetchEntries(): Promise<TableSettingEntry[]> {
    // Let the list come first, unless it takes long. The page may have closed by then.
    await idle()
    await Promise.race([first?.(), new Promise(done => setTimeout(done, 300))])
    if (!marking || scope?.active === false) return []
    const { data } = await getTableSetting({ tab_type: 2, marking })
    return data
  }

  function begin(settings: TableSettingEntry[]) {
    // Some settings put a prefix before the name of a field: "prefix.name".
    for (const entry of settings) entry.prop = entry.prop.split('.')[1] ?? entry.prop
    entries.value = settings.filter(({ prop }) => !without.includes(prop))
    for (const entry of entries.value) {
      const name = nameKey(preset, entry.prop)
      if (name) entry.title = String(preset[name] ?? '')
      entry.fixed = entry.prop in fixed
      const start = entry.usual ?? entry.value
      values[entry.prop] = fixed[entry.prop] ?? preset[entry.prop] ?? (isEmpty(start) ? '' : start)
      prepare(entry)
    }
    const brings = ({ prop, value }: TableSettingEntry) => !isEmpty(value) && isEmpty(preset[prop])
    if (!own && entries.value.some(brings)) again?.()
  }

  /** Adds what the settings of a field lack: its options, or the picker that fills it. */
  function prepare(entry: TableSettingEntry) {
    const { prop } = entry
    const { options, kind = 'select', from } = declared[prop] ?? {}
    if (options) {
      entry.inquireType = kind
      if (typeof options === 'function') find(entry, options)
      else offer(entry, options)
    } else if (prop === 'firm_id') {
      entry.inquireType = 'elTreeSelect'
      find(entry, listFirms)
    } else if (typeof from === 'string' && isDictionary(from)) {
      entry.inquireType = 'select'
      find(entry, async () => setPidOptions(await listDictionary(from, '')))
    } else if (from) {
      entry.inquireType = 'picker'
      entry.pick = pickFor(entry, from)
    } else if (prop === 'approve_status') {
      entry.inquireType = 'select'
      offer(entry, approveStatusOptions)
    }
  }

  function pickFor(entry: TableSettingEntry, from: NonNullable<AnyField['from']>): FieldPick {
    const { prop } = entry
    /** The field in which some servers expect the name as well. */
    const named = own?.[prop]?.shows
    const write = (ids: string, names: string) => {
      values[prop] = ids
      entry.title = names
      if (typeof named === 'string') values[named] = names
    }
    if (typeof named === 'string') values[named] ??= ''
    const query = () => ({ ids: values[prop], all: true, ...(single && { type: 'radio' as const }) })
    return {
      open(names) {
        const picker = typeof from === 'function' ? from({ ...values, ...fixed }, true) : from
        if (picker) pickInto(picker, query, write).open(names)
      },
      clear: () => write('', ''),
    }
  }

  /** The filter that is sent to the server. A date range is split into its two ends if these have names. */
  function filter(): Query {
    if (!entries.value.length) void retry.value?.()
    const chosen: Values = { ...values }
    const ranges = entries.value.flatMap(({ prop, inquireType }) => (inquireType === 'dateRange' ? prop : []))
    const isNamed = ranges.some(prop => declared[prop]?.range?.length)
    const usual = isNamed ? undefined : usualDates.find(prop => ranges.includes(prop))
    for (const prop of ranges) {
      const { range = prop === usual ? ['start_time', 'end_time'] : [], days } = declared[prop] ?? {}
      const [from, to, whole] = range
      const [first, last = first] = String(values[prop] ?? '').split(',')
      if (!from || !to || !(first || days)) continue
      delete chosen[prop]
      chosen[from] = days ? first : `${first} 00:00:00`
      chosen[to] = days ? last : `${last} 23:59:59`
      if (whole) chosen[whole] = values[prop]
    }
    return chosen
  }

  // Fields declared by the app are ready when useSearch returns: `load` adds them synchronously.
  void load()
  return { entries, values, filter, retry }
}
