import { defineRecord } from '@/records/defineRecord'
import type { Filed, Id } from '@/records/family'
import { licenseStatusOptions, optionsOf, yesNoLabels } from '@/utils/labels'

interface License extends Filed {
  type_id: Id
  long_valid: number
  status: number
}

export default defineRecord<License>({
  marking: 'license_info',
  name: '证照',
  api: '/licensecert/license',
  right: 'enterpriseLicense/licenseList',

  fields: {
    type_id: { from: 'license_type' },
    long_valid: { options: optionsOf(yesNoLabels) },
    status: { options: licenseStatusOptions },
  },

  detail: { applicant: false },
})
