import { computed, getCurrentScope, reactive, ref } from 'vue'
import type { ListPage } from '@/api/records'
import type { Paging } from '@/components/usePagedList'
import type { AnyRecord } from '../record'

const portion = 500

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
  const known = reactive(new Map<string, AnyRecord>())
  const isTicked = ({ id }: AnyRecord) => ticked.value.has(String(id))
  const chosen = computed(() => [...known.values()].filter(isTicked))
  /** The opener has all of it already. */
  const isHeld = computed(
    () => held.size > 0 && held.size === ticked.value.size && [...held].every(id => ticked.value.has(id)),
  )

  /** Notes what has arrived. */
  function note(records: readonly AnyRecord[]) {
    for (const record of records) known.set(String(record.id), record)
  }
  const isMissing = (id: string) => !known.has(id)

  let read = 0
  let total = 1
  /**
   * Looks for ticked records where the user hasn't scrolled to; after a failure it goes on from there. What is in the
   * list no longer isn't ticked either.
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
    for (const { id } of records) {
      if (isOn) kept.add(String(id))
      else kept.delete(String(id))
    }
    ticked.value = kept
  }

  return { ticked, chosen, isHeld, isTicked, tick, note, complete }
}
