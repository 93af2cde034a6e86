import { shallowRef } from 'vue'
import { listCertificateTypes, reasonOf } from '@/api'
import type { Choice, Id } from '@/forms/types'
import { toast } from '@/platform/messages'
import { onReturn } from '@/platform/pages'
import { useUserStore } from '@/store/user'
import { flattenTree, setPidOptions } from '@/utils/trees'

/** What certificates are issued for. The types at the top are the categories, which the app knows by their ids. */
interface CertificateType {
  id: Id
  name: string
  children?: CertificateType[]
  specialty?: { name: string }[]
}

/** The types in use: all, or those of a category. */
export async function loadTypes(category = ''): Promise<CertificateType[]> {
  const firm_id = useUserStore().userInfo?.firm_id
  const { data } = await listCertificateTypes({ firm_id, pid: category, status: '1', structure: 0 })
  return data.list
}

/** The types as choices, and the specialties that each of them has. */
export function useCertificateTypes(category?: string) {
  const types = shallowRef<CertificateType[]>([])
  const options = shallowRef<Choice[]>([])
  let loading: Promise<Choice[]> | undefined
  /** Fetches them, unless they are there. */
  function load() {
    loading ??= loadTypes(category).then(
      found => {
        types.value = flattenTree(found)
        options.value = setPidOptions(found)
        return options.value
      },
      failure => {
        loading = undefined
        throw failure
      },
    )
    return loading
  }
  const refresh = () => load().catch(failure => toast(reasonOf(failure)))
  void refresh()
  onReturn(refresh)

  const specialtiesOf = (type: unknown): Choice[] =>
    (types.value.find(({ id }) => String(id) === String(type))?.specialty || []).map(({ name }) => ({
      text: name,
      label: name,
      value: name,
    }))
  return { options, load, specialtiesOf }
}
