import { defineRecord } from '@/records/defineRecord'
import type { Amount, Filed, Rows } from '@/records/family'
import { protocolTypeOptions, signStatusOptions } from '@/utils/labels'

interface Cost {
  cost_type: string
  total_deduction: Amount
  remark: string
}
interface Protocol extends Filed {
  protocol_type: number
  signer_status: number
  protocol_cost: Cost[]
}

const costs: Rows<Cost> = { 费用项: 'cost_type', 扣款金额: 'total_deduction', 备注: 'remark' }

export default defineRecord<Protocol>({
  marking: 'insourcing_protocol',
  name: '内包协议',
  api: '/project/insourcing/protocol',
  right: 'contract/insourcing',

  fields: {
    protocol_type: { options: protocolTypeOptions },
    signer_status: { options: signStatusOptions },
  },

  detail: { tables: { protocol_cost: { title: '费用明细', columns: costs, popup: costs } } },
})
