import { shallowReactive, shallowRef } from 'vue'
import { listCertificateTypes } from '@/api'
import { offerLater } from '@/forms/offerLater'
import type { Choice, Id, Offered } from '@/forms/types'
import { onReturn } from '@/platform/pages'
import { useUserStore } from '@/store/user'
import { loadOnce } from '@/utils/loadOnce'
import { flattenTree, setPidOptions } from '@/utils/trees'

/** What certificates are issued for. The types at the top are the categories, which the app knows by their ids. */
interface CertificateType {
  id: Id
  name: string
  children?: CertificateType[]
  /** Certificates hold a text under this name, so what servers write for a list isn't made one when it is read. */
  specialty?: { name: string }[] | Record<string, { name: string }>
}

/** The types in use, unless others are asked for. */
export async function loadTypes(asked: { pid?: string; status?: '' }): Promise<CertificateType[]> {
  const firm_id = useUserStore().userInfo?.firm_id
  const { list } = await listCertificateTypes({ firm_id, pid: '', status: '1', structure: 0, ...asked })
  return list
}

/** The types as choices, and the specialties that each of them has. */
export function useCertificateTypes(category = '') {
  const types = shallowRef<CertificateType[]>([])
  const offered = shallowReactive<Offered>({ options: [] })
  const load = loadOnce(async () => {
    const found = await loadTypes({ pid: category })
    types.value = flattenTree(found)
    offered.options = setPidOptions(found)
    return offered.options
  })
  void offerLater(offered, load)()
  onReturn(() => offered.retry?.())

  function specialtiesOf(type: unknown): Choice[] {
    const { specialty = [] } = types.value.find(({ id }) => String(id) === String(type)) ?? {}
    return Object.values(specialty).map(({ name }) => ({ text: name, label: name, value: name }))
  }
  return { offered, load, specialtiesOf }
}
