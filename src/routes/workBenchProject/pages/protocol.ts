import { defineRecord } from '@/records/defineRecord'
import type { Amount, Filed, Id } from '@/records/record'
import { approved, contractBadge } from '@/records/states'
import { protocolTypeOptions, signStatusOptions } from '@/utils/labels'

interface Cost {
  cost_type: string
  total_deduction: Amount
  remark: string
}
interface Protocol extends Filed {
  protocol_name: string
  project_id: Id
  project_name: string
  protocol_type: Id
  protocol_year: string
  joint_unit: Id
  principal: Id
  operator_man: Id
  signer_status: number
  signer_time: string
  deduct_money: Amount
  protocol_cost: Cost[]
}

const api = '/project/insourcing/protocol'
const costs = { 费用项: 'cost_type', 扣款金额: 'total_deduction', 备注: 'remark' } as const

export default defineRecord<Protocol>({
  marking: 'insourcing_protocol',
  name: '内包协议',
  api,
  right: 'contract/insourcing',

  fields: {
    project_id: {
      from: 'project',
      query: () => ({ ins_tcp_sign: '0', property: 1 }),
      // Annual protocols cover several projects, so they don't take over the partner of this one.
      fills: ({ joint_unit, joint_unit_name }, { protocol_type }) =>
        String(protocol_type) === '2' ? { joint_unit, joint_unit_name } : {},
      fixed: 'edit',
    },
    protocol_type: { options: protocolTypeOptions },
    joint_unit: { from: 'joint_unit' },
    principal: { from: 'staff' },
    operator_man: { from: 'staff' },
    signer_status: { options: signStatusOptions },
    createtime: { range: ['reach_time_start', 'reach_time_end'] },
  },

  card: {
    title: 'protocol_name',
    badge: contractBadge,
    tags: ['signer_status'],
    rows: [
      { 项目名称: 'project_name' },
      { 申请人: 'creator_name', 协议类型: 'protocol_type' },
      { 内包责任人: 'principal', 签订日期: 'signer_time' },
      { 协议年份: 'protocol_year', 登记时间: 'createtime' },
      { 所属公司: 'firm_name' },
    ],
  },

  list: {
    actions: [
      {
        text: '合同签订',
        color: '#f89207',
        when: approved({ signer_status: 0 }),
        asks: {
          url: `${api}/signed`,
          title: '内包协议签订',
          fields: {
            operator_man: { title: '签订人', kind: 'userNameSelect' },
            signer_time: { title: '签订日期', kind: 'datePicker' },
          },
          sends: ({ id }, signing) => ({ id, signer_status: 1, ...signing }),
          done: '变更成功',
          keeps: true,
        },
      },
    ],
  },

  form: {
    approval: 'always',
    lines: {
      protocol_cost: {
        title: '费用明细',
        columns: costs,
        popup: costs,
        optional: true,
        live: true,
        add: [{ text: '添加行', row: () => ({ cost_type: '', total_deduction: '', remark: '' }) }],
        editor: {
          title: '明细',
          fields: {
            cost_type: { title: '费用项', required: true },
            total_deduction: { title: '扣款金额', kind: 'inputNumber', required: true, signed: 'rarely' },
            remark: { title: '备注', kind: 'textarea' },
          },
        },
        totals: { deduct_money: 'total_deduction' },
      },
    },
  },
})
