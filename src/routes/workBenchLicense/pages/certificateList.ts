import { defineRecord } from '@/records/defineRecord'
import type { Lines } from '@/records/lines'
import type { Filed, Id } from '@/records/record'
import { certStatusLabels, certStatusOptions, labelOf } from '@/utils/labels'
import { certificateFields, hasSpecialties } from './certificateList/fields'

export interface Specialty {
  specialty: string
  status: Id
  end_time: string
  /** The date of the next yearly inspection. */
  year_end_time: string
}
export interface Certificate extends Filed {
  type_id: Id
  admin_id: Id
  username: string
  admin_info: { username: string }[]
  photo_url: string
  departmen_name: string
  start_info: { username: string; fileurl: string }
  cert_name: string
  number: string
  issue_unit: string
  expire_time: string
  cert_status: Id
  save_address: string
  remark: string
  attachment_id: string
  specialty_list: Specialty[]
}

const specialties: Lines<Certificate, Specialty> = {
  title: '专业',
  columns: {
    专业名称: 'specialty',
    证书状态: ({ status }) => labelOf(certStatusLabels, status),
    有效期至: 'end_time',
    下次年检: 'year_end_time',
  },
  optional: true,
  add: [
    {
      text: '添加专业',
      row: () => ({ specialty: '', status: 0, end_time: '', year_end_time: '' }),
      opens: true,
    },
  ],
  /** Without the specialty: the form page adds it, with the options of the chosen type. */
  editor: {
    fields: {
      status: { title: '证书状态', kind: 'select', options: certStatusOptions },
      end_time: { title: '有效期至', kind: 'datePicker' },
      year_end_time: { title: '下次年检', kind: 'datePicker', placeholder: '请选择下次年检日期' },
    },
  },
}

/** A certificate can have several holders. */
const holders = ({ admin_info, username }: Certificate) =>
  admin_info?.length ? admin_info.map(holder => holder.username).join(',') : username

const certificate = (category: string) =>
  defineRecord<Certificate>({
    marking: 'certificate_info',
    name: '证书',
    api: '/licensecert/cert',
    right: 'personnelCertificate/certificateList',
    titles: { form: '证照' },
    pages: { list: 'index' },
    /** New certificates of a category without specialties are sent with an empty list. */
    given: ({ id }) => (hasSpecialties(category) ? {} : { body: { specialty_list: id ? undefined : [] } }),

    /** The header of the page shows the holder instead of the creator. */
    computed: {
      start_info: ({ username, photo_url }) => ({ username, fileurl: photo_url }),
      department_name: ({ departmen_name }) => departmen_name,
    },

    fields: {
      type_id: { from: 'certificate_type', query: () => ({ pid: category }) },
      admin_id: { from: 'staff', shows: holders },
      cert_status: { options: certStatusOptions },
    },

    form: {
      fields: certificateFields(category),
      approval: 'always',
      ...(hasSpecialties(category) && { lines: { specialty_list: specialties } }),
    },
    detail: {
      edits: () => ({ typeId: category }),
      tables: { specialty_list: { ...specialties, title: '专业列表' } },
    },
  })

export default certificate('')
export const certificateOf = (category: string) => certificate(category).family
