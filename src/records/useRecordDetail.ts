import { computed, onBeforeUnmount, ref, shallowRef } from 'vue'
import { recordApi } from '@/api/records'
import type { FormFieldSetting } from '@/forms/types'
import { toast } from '@/platform/messages'
import { onReturn, usePage } from '@/platform/pages'
import type { AnyFamily, AnyOwnFields, AnyRecord } from './family'
import { loadFields } from './fields'
import { arrived } from './useRecordForm'

/** The record that the query names, with the fields that show it. Both are read anew each time the page is shown. */
export function useRecordDetail(family: AnyFamily) {
  const page = usePage()
  const { id = '', index } = page.query
  const own = (family.detail?.fields ?? family.form?.fields) as AnyOwnFields | undefined

  const record = shallowRef<AnyRecord>()
  const fields = ref<FormFieldSetting[]>([])
  const problem = ref<string>()

  async function load() {
    problem.value = undefined
    try {
      const [settings, { data }] = await Promise.all([
        loadFields(family.marking, own),
        recordApi<AnyRecord>(family.api).look(id),
      ])
      fields.value = settings
      record.value = arrived(family, data)
    } catch (failure) {
      const message = (failure as { msg?: string }).msg ?? '获取详情失败'
      if (record.value) toast(message)
      else problem.value = message
    }
  }
  void load()
  onReturn(load)
  onBeforeUnmount(() => page.answer('update-index', index))

  const hidden = computed(() => {
    const rules = Object.entries(family.rules?.(record.value) ?? {})
    return new Set(rules.flatMap(([name, rule]) => (rule === 'hidden' ? name : [])))
  })
  const shownFields = computed(() =>
    fields.value.filter(
      ({ name, title, props }) => props.disabled !== true && title !== 'id' && !hidden.value.has(name),
    ),
  )

  return { record, fields: shownFields, problem, load }
}
