import { defineDictionary } from '@/records/defineDictionary'

export default defineDictionary({
  title: '证照分类',
  api: '/basics/license_type',
  tree: true,
  fields: ({ status, remark }) => ({
    name: { title: '类别名称', required: true },
    wight: { title: '排序', kind: 'inputNumber' },
    ...(status && { status }),
    ...(remark && { remark }),
  }),
})
