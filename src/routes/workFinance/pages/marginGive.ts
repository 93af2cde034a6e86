import { marginTypeLabels } from '@/utils/labels'
import { defineMargin } from '../margin'

export default defineMargin({
  marking: 'margin_give',
  name: '保证金缴纳',
  api: '/finance/margin_give',
  right: 'financeManagement/margin/marginGive',
  noun: '保证金',
  kinds: marginTypeLabels,
  fields: {
    funds_type: { from: 'margin_type' },
    join_margin: { from: 'margin_receive' },
  },
})
