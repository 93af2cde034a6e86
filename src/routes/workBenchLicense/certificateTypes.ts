import { shallowReactive, shallowRef } from 'vue'
import { listCertificateTypes } from '@/api'
import { offerLater } from '@/forms/offerLater'
import type { Choice, Id, Offered } from '@/forms/types'
import { onReturn } from '@/platform/pages'
import { useUserStore } from '@/store/user'
import { loadOnce } from '@/utils/loadOnce'
import { flattenTree, setPidOptions } from '@/utils/trees'

/** A type of certificate. The types at the top level are the categories, which have fixed ids. */
interface CertificateType {
  id: Id
  name: string
  children?: CertificateType[]
  /** Servers send a list or an object. Some records have a text in `specialty`, so answers.ts doesn't normalize it. */
  specialty?: { name: string }[] | Record<string, { name: string }>
}

/** Loads the certificate types, by default only the enabled ones. */
export async function loadTypes(asked: { pid?: string; status?: '' }): Promise<CertificateType[]> {
  const firm_id = useUserStore().userInfo?.firm_id
  const { list } = await listCertificateTypes({ firm_id, pid: '', status: '1', structure: 0, ...asked })
  return list
}

/** The certificate types as options, and the specialties of each. */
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
