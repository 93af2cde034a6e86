import { computed, getCurrentScope, ref, shallowReactive } from 'vue'
import type { ListPage } from '@/api/records'
import type { Paging } from '@/components/usePagedList'
import type { AnyRecord } from '../record'

const portion = 500

const isFirst = ({ id }: AnyRecord, place: number, records: readonly AnyRecord[]) =>
  records.findIndex(record => record.id === id) === place

/**
 * The ticked records of a picker. They stay ticked when the user searches for others. Those that were chosen before
 * (`ids`) are ticked from the start, but only fetched when they are needed.
 */
export function useTicked(
  ids: string | undefined,
  takesSeveral: boolean,
  list: (paging: Paging) => Promise<ListPage<AnyRecord>>,
) {
  const page = getCurrentScope()
  const held = new Set((ids ?? '').split(',').filter(Boolean))
  const ticked = ref(held)
  const listed = shallowReactive(new Map<string, AnyRecord>())
  /** Keys for records that repeat an id, made of id and index: a purchase can list the same goods at two prices. */
  const further = new WeakMap<AnyRecord, string>()
  const keyOf = (record: AnyRecord) => further.get(record) ?? String(record.id)
  const isTicked = (record: AnyRecord) => ticked.value.has(keyOf(record))
  /** The ticked records that are known. Of several with the same id, only the first is chosen. */
  const chosen = computed(() => [...listed.values()].filter(isTicked).filter(isFirst))
  /** Whether exactly the records in `ids` are ticked; false if there were none. */
  const isHeld = computed(
    () => held.size > 0 && held.size === ticked.value.size && [...held].every(id => ticked.value.has(id)),
  )

  /** Remembers fetched records. */
  function note(records: readonly AnyRecord[]) {
    for (const [place, record] of records.entries()) {
      if (!isFirst(record, place, records)) further.set(record, `${record.id} ${place}`)
      listed.set(keyOf(record), record)
    }
  }
  const isMissing = (id: string) => !listed.has(id)

  let read = 0
  let total = 1
  /**
   * Fetches the ticked records that the list has not shown yet. After a failure, the next call continues where this one
   * stopped. Ticked records that the list doesn't contain are unticked.
   */
  async function complete() {
    while (page?.active && read * portion < total && [...ticked.value].some(isMissing)) {
      const found = await list({ page: read + 1, page_size: portion })
      note(found.list)
      total = found.total
      read++
    }
    ticked.value = new Set([...ticked.value].filter(id => !isMissing(id)))
  }

  function tick(records: readonly AnyRecord[], isOn: boolean) {
    const kept = new Set(takesSeveral ? ticked.value : [])
    for (const record of records) {
      if (isOn) kept.add(keyOf(record))
      else kept.delete(keyOf(record))
    }
    ticked.value = kept
  }

  return { ticked, chosen, isHeld, isTicked, tick, note, complete }
}
