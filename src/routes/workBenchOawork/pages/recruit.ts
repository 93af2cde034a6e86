import { defineRecord } from '@/records/defineRecord'
import type { Filed } from '@/records/family'
import { educationOptions, recruitNeedTypeOptions } from '@/utils/labels'

interface Recruitment extends Filed {
  need_type: number
  education_limit: number
}

export default defineRecord<Recruitment>({
  marking: 'talents_recruit',
  name: '人才招聘',
  api: '/oawork/recruit',
  right: 'personnel/talents',

  fields: {
    need_type: { options: recruitNeedTypeOptions },
    education_limit: { options: educationOptions },
  },
})
