import { marginLetterTypeLabels } from '@/utils/labels'
import { defineMargin } from '../margin'

export default defineMargin({
  marking: 'margin_letter',
  name: '保函开具',
  api: '/finance/margin_letter',
  right: 'financeManagement/margin/marginLetter',
  noun: '保函',
  kinds: marginLetterTypeLabels,
  fields: {
    payer_unit: { shows: 'payer_name' },
    funds_type: { from: 'backletter_type' },
    join_margin: {
      from: 'letter_receive',
      query: ({ project_id, margin_type }) => ({ project_id, margin_type }),
      fills: { margin_money: 'margin_money' },
    },
  },
})
