import { defineRecord } from '@/records/defineRecord'
import type { Filed, Id } from '@/records/family'
import {
  certStatusLabels,
  certStatusOptions,
  certUseStatusOptions,
  labelOf,
  optionsOf,
  yesNoLabels,
} from '@/utils/labels'

interface Specialty {
  specialty: string
  status: number
  end_time: string
  year_end_time: string
}
interface Certificate extends Filed {
  /** What kind of certificate it is, and the group of such kinds. */
  type_id: Id
  category: Id
  admin_id: Id
  username: string
  photo_url: string
  departmen_name: string
  start_info: { username: string; fileurl: string }
  use_status: number
  cert_status: number
  cert_mode: number
  is_long: number
  specialty_list: Specialty[]
}

export default defineRecord<Certificate>({
  marking: 'certificate_info',
  name: '证书',
  api: '/licensecert/cert',
  right: 'personnelCertificate/certificateList',

  /** The page shows the holder, not who entered the certificate. */
  computed: {
    start_info: ({ username, photo_url }) => ({ username, fileurl: photo_url }),
    department_name: certificate => certificate.departmen_name,
  },

  fields: {
    type_id: { from: 'certificate_type' },
    admin_id: { from: 'staff' },
    use_status: { options: certUseStatusOptions },
    cert_status: { options: certStatusOptions },
    cert_mode: { options: optionsOf(['电子版', '纸质版', '同时存在']) },
    is_long: { options: optionsOf(yesNoLabels) },
  },

  detail: {
    edits: certificate => ({ typeId: certificate.category }),
    tables: {
      specialty_list: {
        title: '专业列表',
        columns: {
          专业名称: 'specialty',
          证书状态: specialty => labelOf(certStatusLabels, specialty.status),
          有效期至: 'end_time',
          下次年检: 'year_end_time',
        },
      },
    },
  },
})
