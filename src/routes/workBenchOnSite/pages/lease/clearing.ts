import { defineRecord } from '@/records/defineRecord'
import type { Amount, Id } from '@/records/record'
import { siteBadge } from '@/records/states'
import { product, sum } from '@/utils/money'
import { type Contracted, contractFields, supplierOfContract } from '../../../projectFields'

/** A line of a settlement, for the runs of a single machine. */
interface Share {
  register_item_id: Id
  device_name: string
  device_num?: string
  unit?: string
  unit_price: Amount
  total_run_num: Amount
  not_clearing_num: Amount
  not_clearing_money: Amount
  clearing_num: Amount
  clearing_money: Amount
  remark: string
}
interface LeaseSettlement extends Contracted {
  clearing_title: string
  clearing_time: string
  total_clearing_money: Amount
  item: Share[]
}

const { procurement_contract_id } = contractFields
const title = '结算明细'

export default defineRecord<LeaseSettlement>({
  marking: 'lease_clearing',
  name: '租赁结算',
  api: '/project/lease/clearing',
  right: 'sceneMan/lease/clearing',

  fields: {
    ...contractFields,
    procurement_contract_id: { ...procurement_contract_id, clears: ['item'] },
    supplier: supplierOfContract,
    total_clearing_money: { fixed: true },
  },

  card: {
    title: 'clearing_title',
    badge: siteBadge,
    rows: [
      { 项目名称: 'project_id' },
      { 合同名称: 'procurement_contract_id' },
      { 供应商: 'supplier' },
      { '本次结算金额(元)': 'total_clearing_money', 结算日期: 'clearing_time' },
      { 登记日期: 'createtime', 登记人: 'creator_name' },
      { 所属公司: 'firm_name' },
    ],
  },

  form: {
    inserts: { 3: { 供应商: 'supplier' } },
    computed: { total_clearing_money: ({ item }) => sum(...item.map(line => line.clearing_money)) },
    lines: {
      item: {
        title,
        columns: {
          租赁设备: 'device_name',
          '本次计算量*': 'clearing_num',
          '本次结算金额*': 'clearing_money',
          备注: 'remark',
        },
        live: true,
        add: [
          {
            text: '进出场明细选择',
            from: 'lease_inout',
            needs: { procurement_contract_id: '请先选择采购合同' },
            query: ({ project_id, procurement_contract_id }) => ({
              project_id,
              contract_id: procurement_contract_id,
            }),
            row: ({ id, ...device }) => ({
              register_item_id: id,
              device_name: String(device.device_name),
              unit_price: device.unit_price,
              total_run_num: device.total_run_num,
              not_clearing_num: device.not_clearing_num,
              not_clearing_money: device.not_clearing_money,
              clearing_num: 0,
              clearing_money: 0,
              remark: '',
            }),
          },
        ],
        editor: {
          title,
          more: {
            累计运行量: 'total_run_num',
            剩余未结算运行量: 'not_clearing_num',
            '剩余未结算金额（元）': 'not_clearing_money',
          },
          fields: {
            device_name: { title: '设备名称', kind: 'disabledInput' },
            clearing_num: { title: '本次结算量', kind: 'inputNumber', required: true },
            clearing_money: { title: '本次结算金额（元）', kind: 'inputNumber', required: true },
            remark: { title: '备注', kind: 'textarea' },
          },
        },
        computed: { clearing_money: line => product(line.clearing_num, line.unit_price) },
      },
    },
  },

  detail: {
    tables: {
      item: {
        title,
        columns: {
          租赁设备: 'device_name',
          '本次结算量*': 'clearing_num',
          '本次结算金额*': 'clearing_money',
          备注: 'remark',
          累计运行量: 'total_run_num',
          剩余未结算运行量: 'not_clearing_num',
          '剩余未结算金额（元）': 'not_clearing_money',
        },
        popup: {
          租赁设备: 'device_name',
          设备编号: 'device_num',
          计价单位: 'unit',
          '合同单价（元）': 'unit_price',
          累计运行量: 'total_run_num',
          剩余未结算运行量: 'not_clearing_num',
          '剩余未结算金额（元）': 'not_clearing_money',
          '本次结算量*': 'clearing_num',
          '本次结算金额*': 'clearing_money',
          备注: 'remark',
        },
        popupTitle: '明细',
      },
    },
  },
})
