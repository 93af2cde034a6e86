import { computed, onBeforeUnmount } from 'vue'
import { recordApi } from '@/api/records'
import { useFetched } from '@/components/useFetched'
import { usePage } from '@/platform/pages'
import type { AnyFamily } from '../family'
import type { AnyRecord } from '../record'
import { completeRecord } from '../shown/completeRecord'
import { loadFields } from '../shown/pageFields'

/** Fetches the record that the page's query names, and its fields. `loaded` is the record if it is already there. */
export function useRecordDetail(family: AnyFamily, loaded?: AnyRecord) {
  const page = usePage()
  const { id = '', index } = page.query
  onBeforeUnmount(() => page.answer('update-index', index))

  async function fetch() {
    const [fields, found] = await Promise.all([
      loadFields(family.marking, family.detail?.fields ?? family.form?.fields),
      loaded ?? recordApi<AnyRecord>(family.api, family.calls).look(id),
    ])
    loaded = undefined
    return { fields, record: completeRecord(family, found, fields) }
  }
  const { data: shown, kept, ...fetched } = useFetched(fetch, { failed: '获取详情失败' })

  const record = computed(() => kept.value?.record)
  const fields = computed(() => {
    const rules = record.value ? (family.rules?.(record.value) ?? {}) : {}
    return (kept.value?.fields ?? []).map(field =>
      rules[field.name] === 'hidden' ? { ...field, props: { ...field.props, disabled: true } } : field,
    )
  })

  return { shown, record, fields, ...fetched }
}
