import { recordApi, wholeList } from '@/api/records'
import { defineRecord } from '@/records/defineRecord'
import type { Filed, Id } from '@/records/record'
import { labelOf, optionsOf, partnerTypeLabels } from '@/utils/labels'
import { wholeRanges } from '../../searchedDates'

interface Partner extends Filed {
  name: string
  type_id: Id
  type_name: string
  nature: Id
  legal: string
  address: string
  tax_type: number
  tax_num: string
  bank_name: string
  bank_account: string
  contacts: string
  phone: string
  remark: string
  attachment_id: string
}

/** Includes disabled entries, because partners may still have them. */
async function natures() {
  const asked = { ...wholeList, status: '' }
  const { list } = await recordApi<{ id: Id; name: string }>('/basics/btype_nature').list(asked)
  return list.map(({ id, name }) => ({ text: name, value: id }))
}

export default defineRecord<Partner>({
  marking: 'basicInfo_relationalCompany_list1',
  name: '往来单位',
  api: '/basics/btype',
  right: 'basicInformation/relationalCompany/list1',

  /** Each type has its own list. When a partner is edited, the query has no `type`: the record has it. */
  given({ type }) {
    const type_name = labelOf(partnerTypeLabels, type)
    return {
      titles: { list: type_name || partnerTypeLabels[3] },
      adds: { type },
      ...(type_name && { body: { type_id: type }, values: { type_name } }),
    }
  },

  /** Opened from the list of a type, the form shows that type. Opened from the picker of payers, it asks for one. */
  rules: ({ type_name }) => ({ [type_name ? 'type_id' : 'type_name']: 'hidden' }),

  computed: { type_name: ({ type_id }) => labelOf(partnerTypeLabels, type_id) },

  fields: wholeRanges,

  card: {
    title: 'name',
    rows: [
      { 联系人: 'contacts', 联系电话: 'phone' },
      { 单位性质: 'nature', 税号: 'tax_num' },
      { 所属公司: 'firm_name' },
    ],
  },

  list: { deletes: 'any', fresh: true },

  form: {
    approval: 'never',
    fields: {
      name: { title: '单位名称', required: true },
      type_name: { title: '所属分类', kind: 'disabledInput', required: true },
      type_id: { title: '所属分类', kind: 'select', required: true, options: optionsOf(partnerTypeLabels) },
      nature: { title: '单位性质', kind: 'select', options: natures },
      legal: { title: '法人代表' },
      address: { title: '单位地址' },
      tax_type: {
        title: '税务类型',
        kind: 'radio',
        options: optionsOf({ 1: '一般纳税人', 2: '小规模纳税人', 3: '个体户' }, String),
        value: '1',
      },
      tax_num: { title: '纳税人识别号' },
      bank_name: { title: '开户行' },
      bank_account: { title: '银行卡号' },
      contacts: { title: '联系人' },
      phone: { title: '联系人手机号' },
      remark: { title: '备注', kind: 'textarea' },
      attachment_id: { title: '附件', kind: 'CustomFileUpload' },
    },
  },

  detail: { applicant: false },
})
