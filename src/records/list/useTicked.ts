import { computed, getCurrentScope, ref, shallowReactive } from 'vue'
import type { ListPage } from '@/api/records'
import type { Paging } from '@/components/usePagedList'
import type { AnyRecord } from '../record'

const portion = 500

const isFirst = ({ id }: AnyRecord, place: number, records: readonly AnyRecord[]) =>
  records.findIndex(record => record.id === id) === place

/**
 * The records of a list that are ticked, and stay so whatever the user searches for. Those that the opener holds start
 * ticked; what they are is asked only when it matters.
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
  /** A purchase can list the same goods at two prices. The further ones are ticked by their place, too. */
  const further = new WeakMap<AnyRecord, string>()
  const keyOf = (record: AnyRecord) => further.get(record) ?? String(record.id)
  const isTicked = (record: AnyRecord) => ticked.value.has(keyOf(record))
  /** The same goods are taken once: of several lines that are ticked, the first counts. */
  const chosen = computed(() => [...listed.values()].filter(isTicked).filter(isFirst))
  /** Nothing has changed of what the opener holds. */
  const isHeld = computed(
    () => held.size > 0 && held.size === ticked.value.size && [...held].every(id => ticked.value.has(id)),
  )

  /** Remembers records that a list has shown. */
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
   * Fetches the ticked records that no list has shown yet; after a failure it goes on where it stopped. Those that are
   * nowhere in the list are no longer ticked.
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
