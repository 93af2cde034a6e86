import { definePickers, picker } from '@/records/definePicker'
import type { Id } from '@/records/family'

interface Partner {
  id: Id
  name: string
  contacts: string
  phone: string
  nature: Id
  tax_num: string
  firm_id: Id
}

export default definePickers({
  index: picker<Partner>({
    title: '往来单位选择',
    event: 'choose-unit',
    url: '/basics/btype/list',
    shown: 'name',
    card: {
      rows: [
        { 联系人: 'contacts', 联系电话: 'phone' },
        { 单位性质: 'nature', 税号: 'tax_num' },
        { 所属公司: 'firm_id' },
      ],
    },
    search: { name: { title: '项目名称' }, firm_id: { title: '所属公司' } },
    flat: true,
    filter: ({ typeId = '1' }) => ({ approve_status: 99, status: 1, type_id: typeId }),
    adds: {
      opens: 'workBenchBasics/pages/btype/form',
      right: 'basicInformation/relationalCompany/list1/add',
      query: ({ typeId = '1' }) => ({ type: typeId }),
    },
  }),
})
