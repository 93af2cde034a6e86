import { defineDictionary } from '@/records/defineDictionary'

export default defineDictionary({
  title: '单位性质',
  api: '/basics/btype_nature',
  listed: true,
  blank: { status: 1, remark: '' },
  fields: ({ name }) => ({ name }),
})
