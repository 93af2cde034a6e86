import { computed, onScopeDispose, ref, shallowRef } from 'vue'
import { changeCount, reasonOf } from '@/api'
import type { ListPage } from '@/api/records'
import { toast } from '@/platform/messages'

type Id = number | string
export interface Paging {
  page: number
  page_size: number
}

/**
 * A list that grows page by page. A search freezes its filter: later pages, refreshed rows and refills ask with
 * that one, and answers to an earlier search are dropped.
 */
export function usePagedList<T extends { id: Id }, Filter = void>(
  load: (paging: Paging, filter: Filter) => Promise<ListPage<T>>,
  size = 10,
) {
  const rows = shallowRef<T[]>([])
  /** How many the server has; unknown until it has answered. */
  const total = ref<number>()
  const loading = ref(false)
  /** Why the next page has not arrived. */
  const failed = ref('')
  const searched = ref(false)
  const finished = computed(() => searched.value && rows.value.length >= (total.value ?? 0))

  let filter: Filter
  let search = 0
  let page = 0
  /** Counts the searches and reloads: whatever was asked for before may be older. */
  let latest = 0
  // What fails after the page has closed is nobody's concern.
  onScopeDispose(() => latest++)
  let asking = 0
  /** The changes that the rows know of. */
  let known = 0

  /**
   * Fetches rows for the current search; undefined when it failed, or when they have been asked for anew meanwhile. A
   * failure is shown in a toast, or else below the list.
   */
  async function ask(paging: Paging, toasts = true) {
    const mine = latest
    const before = changeCount
    asking++
    try {
      const answer = await load(paging, filter)
      if (mine !== latest) return undefined
      total.value = answer.total
      known = before
      return answer.list
    } catch (failure) {
      if (mine !== latest) return undefined
      if (!toasts) failed.value = reasonOf(failure)
      else if (known === changeCount) toast(reasonOf(failure))
      // What may be out of date isn't shown any longer.
      else await searchAgain()
      return undefined
    } finally {
      asking--
    }
  }

  function append(found: T[]) {
    const ids = new Set(rows.value.map(row => row.id))
    rows.value = [...rows.value, ...found.filter(row => !ids.has(row.id))]
  }

  async function more() {
    if (loading.value || finished.value) return
    const mine = search
    const next = page + 1
    const counted = total.value
    loading.value = true
    failed.value = ''
    const found = await ask({ page: next, page_size: size }, false)
    if (mine !== search) return
    loading.value = false
    searched.value ||= Boolean(found)
    if (!found) return
    page = next
    const before = rows.value
    append(found)
    // Rows that were counted but can't be fetched would keep the list asking for ever. Some servers give the first page
    // again instead. Any other page without news has only moved down, as it does when there are more than before.
    const isEnd = !found.length || (total.value === counted && found.some(({ id }) => id === before[0]?.id))
    if (isEnd && rows.value.length === before.length) total.value = before.length
  }

  async function start(next: Filter) {
    search++
    latest++
    filter = next
    page = 0
    rows.value = []
    total.value = undefined
    searched.value = false
    loading.value = false
    await more()
  }

  /** The same search from its first page. What has been entered since doesn't count yet. */
  const searchAgain = () => start(filter)

  /** Fetches all rows that show again, in one request. */
  async function reload() {
    // The first ones are on their way already.
    if (loading.value && !rows.value.length) return
    const shown = Math.max(rows.value.length, size)
    latest++
    const found = await ask({ page: 1, page_size: shown })
    if (!found) return
    latest++
    searched.value = true
    failed.value = ''
    rows.value = found
    page = Math.floor(found.length / size)
  }

  /** Fetches one row again. When another record stands in its place now, all rows are fetched. */
  async function refreshRow(id: Id) {
    const place = rows.value.findIndex(row => String(row.id) === String(id))
    if (place < 0) return
    const found = await ask({ page: place + 1, page_size: 1 })
    if (!found) return
    const fresh = found[0]
    if (fresh && String(fresh.id) === String(id))
      rows.value = rows.value.map((row, at) => (at === place ? fresh : row))
    else await reload()
  }

  /** Takes a deleted row out, and fetches the one that moves up in its stead. */
  async function dropRow(id: Id) {
    const before = rows.value.length
    rows.value = rows.value.filter(row => row.id !== id)
    known = changeCount
    total.value = (total.value ?? before) - 1
    const reached = page
    // Until the gap is filled, the next page asked for is the one with it.
    page = Math.min(page, Math.floor(rows.value.length / size))
    // What is on its way may be from before the deletion.
    if (asking) return reload()
    if (rows.value.length >= total.value) return
    const next = await ask({ page: before, page_size: 1 })
    if (!next) return
    append(next)
    page = reached
  }

  return { rows, total, loading, failed, finished, start, searchAgain, more, reload, refreshRow, dropRow }
}
