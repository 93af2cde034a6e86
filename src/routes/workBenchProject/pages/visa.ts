import { defineRecord } from '@/records/defineRecord'
import type { Filed } from '@/records/family'
import { visaTypeOptions } from '@/utils/labels'

interface Visa extends Filed {
  visa_type: number
}

export default defineRecord<Visa>({
  marking: 'project_visa',
  name: '签证变更',
  api: '/project/visa',
  right: 'projectManagement/visaList',

  fields: { visa_type: { options: visaTypeOptions } },
})
