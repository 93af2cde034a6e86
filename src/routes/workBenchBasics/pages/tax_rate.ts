import { defineDictionary } from '@/records/defineDictionary'

export default defineDictionary({
  title: '税率类别',
  api: '/basics/tax_rate_type',
  needsStatus: true,
  fields: usual => ({ ...usual, name: { title: '税率', required: true } }),
})
