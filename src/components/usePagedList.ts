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
 * A list that loads page by page. `start` begins a search, whose filter all requests use until the next search. Answers
 * to earlier searches are dropped.
 */
export function usePagedList<T extends { id: Id }, Filter = void>(
  load: (paging: Paging, filter: Filter) => Promise<ListPage<T>>,
  size = 10,
) {
  const rows = shallowRef<T[]>([])
  /** The number of rows on the server; undefined until it has answered. */
  const total = ref<number>()
  const loading = ref(false)
  /** Why the next page could not be fetched. */
  const failed = ref('')
  const searched = ref(false)
  const finished = computed(() => searched.value && rows.value.length >= (total.value ?? 0))

  let filter: Filter
  let search = 0
  let page = 0
  /** Changes with each search and reload, so that answers to earlier requests are dropped. */
  let latest = 0
  // Ignore answers and failures after the page has closed.
  onScopeDispose(() => latest++)
  let asking = 0
  /** The value of changeCount when the rows were fetched. */
  let known = 0

  /**
   * Fetches rows for the current search. Returns undefined after a failure, or when a newer search or reload has begun.
   * A failure is shown in a toast or, without `toasts`, below the list.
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
      // The rows may be out of date: clear them and search again.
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
    // Some servers count rows that they never send, and answer with an empty page or the first one. The list ends then,
    // or it would ask forever. Other pages without new rows only mean that new records have moved the rows down.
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

  /** Repeats the last search from its first page, without what the user has entered since. */
  const searchAgain = () => start(filter)

  /** Fetches all loaded rows again, in one request. */
  async function reload() {
    // The first page is already being fetched.
    if (loading.value && !rows.value.length) return
    const shown = Math.max(rows.value.length, size)
    latest++
    const found = await ask({ page: 1, page_size: shown })
    if (!found) return
    // Drop answers to requests that began during the reload: they belong to the old rows.
    latest++
    searched.value = true
    failed.value = ''
    rows.value = found
    page = Math.floor(found.length / size)
  }

  /** Fetches one row again, or all rows if another record has taken its place. */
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

  /** Removes a deleted row, and fetches the row that now follows the last one. */
  async function dropRow(id: Id) {
    const before = rows.value.length
    rows.value = rows.value.filter(row => row.id !== id)
    known = changeCount
    total.value = (total.value ?? before) - 1
    const reached = page
    // Until that row is there, `more` fetches the page that contains it.
    page = Math.min(page, Math.floor(rows.value.length / size))
    // A running request may still answer with the rows from before the deletion.
    if (asking) return reload()
    if (rows.value.length >= total.value) return
    const next = await ask({ page: before, page_size: 1 })
    if (!next) return
    append(next)
    page = reached
  }

  return { rows, total, loading, failed, finished, start, searchAgain, more, reload, refreshRow, dropRow }
}
