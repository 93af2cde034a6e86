import { h } from 'vue'
import { definePickers, pickerOf } from '@/records/definePicker'

const partners = pickerOf(() => import('../../workBenchBasics/pages/btype'), {
  title: '往来单位选择',
  search: { name: { title: '项目名称' }, firm_id: { title: '所属公司' } },
  flat: true,
  filter: ({ typeId = '1' }) => ({ approve_status: 99, type_id: typeId }),
  offers: { status: 1 },
})

export default {
  ...definePickers({ index: partners }),
  async page(name: string) {
    if (name !== 'index') return undefined
    const [picker, { default: View }] = await Promise.all([partners(), import('./chooseUnit/Partners.vue')])
    return () => h(View, { picker })
  },
}
