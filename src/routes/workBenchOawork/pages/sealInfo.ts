import { defineRecord } from '@/records/defineRecord'
import type { Filed } from '@/records/family'
import { enableStatusLabels, optionsOf, sealUseStatusLabels } from '@/utils/labels'

interface Seal extends Filed {
  seal_status: number
  use_status: number
}

export default defineRecord<Seal>({
  marking: 'seal_info',
  name: '印章',
  api: '/oawork/seal',
  right: 'personnel/seal/sealInfo',

  fields: {
    seal_status: { options: optionsOf(enableStatusLabels) },
    use_status: { options: optionsOf(sealUseStatusLabels) },
  },

  detail: { applicant: false },
})
