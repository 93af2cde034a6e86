import { computed, ref, watch } from 'vue'
import { recordApi } from '@/api/records'
import { usePagedList } from '@/components/usePagedList'
import { onRefresh, onReturn, openPage, usePage } from '@/platform/pages'
import { usePermission } from '@/store/rights'
import { routeOf } from '../defineRecord'
import type { AnyFamily } from '../family'
import type { AnyRecord, Query } from '../record'
import { completeRecord } from '../shown/completeRecord'
import { follow, leads } from '../shown/links'
import { nameKey } from '../shown/texts'
import { confirmDelete, mayDelete } from './confirmDelete'
import { useSearch } from './useSearch'

/** The list of a family's records: searches, opens, adds and deletes them. */
export function useRecordList(family: AnyFamily, folder: string) {
  const page = usePage()
  const given = family.given?.(page.query) ?? {}
  const api = recordApi<AnyRecord>(family.api, family.calls)
  const { list = {}, marking, right, name } = family
  const titles = { list: `${name}列表`, detail: `${name}详情`, ...family.titles, ...given.titles }

  const search = useSearch(
    { marking, search: list.search, fields: family.fields, again: () => start(), first: () => started },
    given.preset,
    given.filter,
  )
  // Drop start values without a search field: the user couldn't see why records are missing. An id with its name stays,
  // because the page was opened for that record.
  const { preset = {} } = given
  watch(search.entries, entries => {
    const unseen = Object.keys(preset).filter(
      name => name in search.values && !nameKey(preset, name) && !entries.some(({ prop }) => prop === name),
    )
    for (const name of unseen) delete search.values[name]
    if (unseen.length) start()
  })
  const tabs = Object.keys(list.tabs ?? {})
  const tab = ref(tabs[0] ?? '')
  const records = usePagedList<AnyRecord, Query>(async (paging, filter) => {
    const narrowed = { ...filter, ...given.filter }
    const found = await api.list({
      ...paging,
      ...(list.flat ? narrowed : { search_field: narrowed, sort: 'desc', sort_field: 'id' }),
      ...given.body,
      ...list.tabs?.[tab.value],
    })
    return { total: found.total, list: found.list.map(record => completeRecord(family, record)) }
  })

  const start = () => records.start(search.filter())
  watch(tab, records.searchAgain)
  page.onPullDown(records.searchAgain)
  const onOutdated = list.fresh ? onReturn : onRefresh
  onOutdated(records.reload)

  const started = start()

  const add = () =>
    openPage(routeOf(family, folder, 'form'), given.adds, { 'update-form': records.searchAgain })

  const refresh = ({ id }: AnyRecord) => records.refreshRow(id)
  /** Returns what a tap on the card of a record does; undefined if there is nothing to open. */
  function wayTo(record: AnyRecord, index: number) {
    const detail = () =>
      [routeOf(family, folder, 'detail'), { marking, id: record.id, title: titles.detail, index }] as const
    const link = list.opens ? list.opens(record) : detail()
    // A `fresh` list loads whenever it is shown, so it needs no message about changes.
    const hears = list.fresh ? {} : { 'update-index': () => refresh(record) }
    return leads(link) ? () => follow(link, hears) : undefined
  }

  async function remove(record: AnyRecord) {
    const { id } = record
    if (await confirmDelete(() => api.remove(record))) await records.dropRow(id)
  }

  return {
    title: titles.list,
    tabs,
    tab,
    search,
    records,
    start,
    wayTo,
    refresh,
    add: computed(() =>
      !list.readOnly && usePermission([`${right}/add`]).hasAddPermission ? add : undefined,
    ),
    mayDelete: (record: AnyRecord) => mayDelete(record, list.deletes),
    remove,
  }
}
