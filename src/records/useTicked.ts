import { computed, reactive, ref } from 'vue'
import type { ListPage } from '@/api/records'
import type { AnyRecord } from './family'
import type { Paging } from './usePagedList'

const portion = 100

/**
 * The records of a list that are ticked, and stay so whatever the user searches for. Those that the opener holds start
 * ticked; they are looked for in the whole list, where nobody may ever scroll to them.
 */
export function useTicked(
  ids: string | undefined,
  takesSeveral: boolean,
  list: (paging: Paging) => Promise<ListPage<AnyRecord>>,
) {
  const ticked = ref(new Set((ids ?? '').split(',').filter(Boolean)))
  const known = reactive(new Map<string, AnyRecord>())
  const isTicked = ({ id }: AnyRecord) => ticked.value.has(String(id))
  const chosen = computed(() => [...known.values()].filter(isTicked))

  /** Notes what has arrived. */
  function note(records: readonly AnyRecord[]) {
    for (const record of records) known.set(String(record.id), record)
  }
  const isMissing = (id: string) => !known.has(id)

  /** Gets to know all ticked records. What is in the list no longer isn't ticked either. */
  async function complete() {
    for (let page = 1, total = 1; (page - 1) * portion < total; page++) {
      if (![...ticked.value].some(isMissing)) return
      const found = await list({ page, page_size: portion })
      note(found.list)
      total = found.total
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

  return { chosen, isTicked, tick, note, complete }
}
