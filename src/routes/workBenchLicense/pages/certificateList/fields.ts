import type { Choice } from '@/forms/types'
import type { AnyOwnFields, OwnFields } from '@/records/fields'
import {
  approveStatusOptions,
  certExpiryFilterOptions,
  certStatusOptions,
  certUseStatusOptions,
} from '@/utils/labels'
import type { Certificate } from '../certificateList'

/* The fields of certificates, which differ by category. */

interface Category {
  /** The label of the type in the search. `type` is its label in the form. */
  searched: string
  type: string
  number: string
}
const categories: { readonly [id: string]: Category } = {
  88: { searched: '证书类别', type: '注册类别', number: '执业印章号' },
  89: { searched: '职称等级', type: '职称等级', number: '执业印章号' },
  90: { searched: '证书类别', type: '证书类别', number: '证书编号' },
  91: { searched: '证书名称', type: '证书类别', number: '证书编号' },
  92: { searched: '工种', type: '工种', number: '证书编号' },
  93: { searched: '证书名称', type: '证书名称', number: '证书编号' },
}
const usual: Category = { searched: '证书类别', type: '证书类别', number: '证书编号' }

const isTitle = (category: string) => category === '89'
/** Workers' certificates are for a single trade. They have no specialties, but an expiry date. */
export const hasSpecialties = (category: string) => !['92', '93'].includes(category)

/** The search fields for a category. Without one, those for all certificates. */
export function searchOf(category: string, types: () => Promise<Choice[]>): AnyOwnFields {
  const { searched } = categories[category] ?? usual
  return {
    username: { title: '姓名' },
    type_id: { title: searched, options: types, value: category },
    ...(hasSpecialties(category) && {
      specialty: { title: isTitle(category) ? '职称专业' : '证书专业', options: [] },
    }),
    ...(isTitle(category) && { cert_name: { title: '证书全称' } }),
    use_status: { title: '使用状态', options: certUseStatusOptions },
    status: { title: '证书状态', options: certStatusOptions },
    firm_id: { title: '所属公司' },
    ...(!isTitle(category) && { valid_over: { title: '有效期至', options: certExpiryFilterOptions } }),
    ...(!isTitle(category) &&
      hasSpecialties(category) && { year_over: { title: '下次年检时间', options: certExpiryFilterOptions } }),
    number: { title: '证书编号/执业印章号' },
    ...(category && { approve_status: { title: '审批状态', options: approveStatusOptions } }),
  }
}

export function certificateFields(category: string): OwnFields<Certificate> {
  const { type, number } = categories[category] ?? usual
  return {
    type_id: { title: type, required: true },
    admin_id: { title: '人员姓名', required: true },
    ...(isTitle(category) && { cert_name: { title: '证书全称' } }),
    number: { title: number },
    issue_unit: { title: '发证机关' },
    ...(!hasSpecialties(category) && {
      expire_time: { title: '有效期至', kind: 'datePicker', required: true },
    }),
    ...(category === '92' && {
      cert_status: { title: '证书状态', kind: 'select', required: true, value: 0 },
    }),
    save_address: { title: '纸质存放地' },
    remark: { title: '备注', kind: 'textarea' },
    attachment_id: { title: '附件', kind: 'CustomFileUpload' },
  }
}
