import { getCurrentScope, reactive, ref, shallowRef } from 'vue'
import { getTableSetting, reasonOf } from '@/api'
import { listDictionary } from '@/api/dictionaries'
import { listFirms } from '@/forms/loadDepartments'
import { pickInto } from '@/forms/pickers'
import { isDictionary } from '@/forms/pickerTable'
import type { Choice, TableSettingEntry, Values } from '@/forms/types'
import { idle } from '@/platform/idle'
import { toast } from '@/platform/messages'
import { approveStatusOptions } from '@/utils/labels'
import { setPidOptions } from '@/utils/trees'
import type { AnyFields, AnyOwnFields } from '../fields'
import type { Query } from '../record'
import { declaredFields } from '../shown/fields'
import { isEmpty, nameKey } from '../shown/texts'

/** The dates that lists go by. Another range is called after its field, wherever it stands among them. */
const usualDates = ['time', 'createtime', 'use_time']

const ownEntries = (fields: AnyOwnFields): TableSettingEntry[] =>
  Object.entries(fields).map(([prop, { title = '', kind = 'input', value } = {}]) => ({
    prop,
    label: title,
    inquireType: kind,
    usual: typeof value === 'function' ? value({}) : value,
  }))

/** What can be searched: the server's settings of a record type, or fields that the client holds. */
interface Searched {
  marking?: string | undefined
  search?: AnyOwnFields | undefined
  /** Search fields that are left out. */
  without?: readonly string[] | undefined
  fields?: AnyFields | undefined
  /** A field takes one record, not several. */
  single?: boolean
  /** Searches once more when the server's settings have brought start values. */
  again?: () => unknown
  /** What the user waits for. The settings make way for it. */
  first?: () => Promise<unknown>
}

/** Search fields, and the filter that they make. */
export function useSearch(
  { marking, search: own, without = [], fields, single, again, first }: Searched,
  preset: Query = {},
  /** In every search, whatever the user enters. */
  fixed: Query = {},
) {
  const scope = getCurrentScope()
  const declared = declaredFields(own, fields)
  const entries = ref<TableSettingEntry[]>([])
  const names = Object.keys(preset).map(prop => nameKey(preset, prop))
  const values = reactive<Values>(
    Object.fromEntries(Object.entries(preset).filter(([prop]) => !names.includes(prop))),
  )

  /** The options of fields that are fetched when somebody is about to choose. */
  const missing = new Map<TableSettingEntry, () => Promise<readonly Choice[]>>()
  /** Fetches what the panel lacks, when it opens or after a failure. */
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
      retry.value = missing.size ? complete : undefined
    } catch (failure) {
      retry.value = complete
      toast(reasonOf(failure))
    }
  }
  async function complete() {
    if (!entries.value.length) await load()
    try {
      await Promise.all([...missing].map(async ([entry, find]) => offer(entry, await find())))
      if (entries.value.length) retry.value = undefined
    } catch (failure) {
      toast(reasonOf(failure))
    }
  }
  function offer(entry: TableSettingEntry, options: readonly Choice[]) {
    entry.options = [...options]
    if (options.some(({ children }) => children?.length)) entry.inquireType = 'elTreeSelect'
    missing.delete(entry)
  }

  async function fetchEntries(): Promise<TableSettingEntry[]> {
    // The list itself comes first, unless it takes long. By then its page may have closed.
    await idle()
    await Promise.race([first?.(), new Promise(done => setTimeout(done, 300))])
    if (!marking || scope?.active === false) return []
    const { data } = await getTableSetting({ tab_type: 2, marking })
    return data
  }

  function begin(settings: TableSettingEntry[]) {
    // Some settings name what a field belongs to before it.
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

  /** Gives a field what the settings don't say: its options, or the picker that fills it. */
  function prepare(entry: TableSettingEntry) {
    const { prop } = entry
    const { options, kind = 'select', from } = declared[prop] ?? {}
    if (options) {
      entry.inquireType = kind
      if (typeof options === 'function') missing.set(entry, options)
      else offer(entry, options)
    } else if (prop === 'firm_id') {
      entry.inquireType = 'elTreeSelect'
      missing.set(entry, listFirms)
    } else if (typeof from === 'string' && isDictionary(from)) {
      entry.inquireType = 'select'
      missing.set(entry, async () => setPidOptions(await listDictionary(from, '')))
    } else if (from) {
      const write = (ids: string, names: string) => {
        values[prop] = ids
        entry.title = names
      }
      const query = () => ({ ids: values[prop], all: true, ...(single && { type: 'radio' as const }) })
      entry.inquireType = 'picker'
      entry.pick = {
        open(names) {
          const picker = typeof from === 'function' ? from({ ...values, ...fixed }) : from
          if (picker) pickInto(picker, query, write).open(names)
        },
        clear: () => write('', ''),
      }
    } else if (prop === 'approve_status') {
      entry.inquireType = 'select'
      offer(entry, approveStatusOptions)
    }
  }

  /** What a search asks for: a range of dates becomes its two ends. */
  function filter(): Query {
    if (!entries.value.length) void retry.value?.()
    const chosen: Values = { ...values }
    const ranges = entries.value.filter(({ inquireType }) => inquireType === 'dateRange')
    const usual = ranges.find(({ prop }) => usualDates.includes(prop)) ?? ranges[0]
    for (const { prop } of ranges) {
      const ends = prop === usual?.prop ? ['start_time', 'end_time'] : [`${prop}_start`, `${prop}_end`]
      const { range: [from = '', to = ''] = ends, days } = declared[prop] ?? {}
      const [first, last = first] = String(chosen[prop] ?? '').split(',')
      if (!first) continue
      delete chosen[prop]
      chosen[from] = days ? first : `${first} 00:00:00`
      chosen[to] = days ? last : `${last} 23:59:59`
    }
    return chosen
  }

  // Fields of the client's own are there at once.
  void load()
  return { entries, values, filter, retry }
}
