import { h } from 'vue'
import { pickerOf } from '@/records/definePicker'
import type { Declared } from '@/records/defineRecord'

const partners = pickerOf(() => import('../../workBenchBasics/pages/btype'), {
  title: '往来单位选择',
  event: 'choose-unit',
  shown: 'name',
  search: { name: { title: '项目名称' }, firm_id: { title: '所属公司' } },
  flat: true,
  filter: ({ typeId = '1' }) => ({ approve_status: 99, type_id: typeId }),
  offers: { status: 1 },
})

export default {
  names: ['index'],
  async page(name) {
    if (name !== 'index') return undefined
    const [picker, { default: View }] = await Promise.all([partners(), import('./chooseUnit/Partners.vue')])
    return () => h(View, { picker })
  },
} satisfies Declared
