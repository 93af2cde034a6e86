import { definePickers, picker } from '@/records/definePicker'
import type { Id } from '@/records/record'
import { certUseStatusOptions } from '@/utils/labels'
import { type Certificate, certificateCard, certificateFields } from '../certificates'

interface ListedCertificate extends Certificate {
  type_id: Id
  firm_id: Id
  use_status: number
}

export default definePickers({
  certificateListCom: picker<ListedCertificate>({
    title: '证书列表选择',
    url: '/licensecert/cert/list',
    announces: true,
    card: { ...certificateCard, tags: ['use_status'] },
    fields: { ...certificateFields, use_status: { options: certUseStatusOptions } },
    search: {
      type_id: { title: '证书分类', from: 'certificate_type' },
      firm_id: { title: '所属公司' },
      cert_status: { title: '证书状态' },
      use_status: { title: '使用状态' },
      username: { title: '人员姓名' },
    },
  }),
})
