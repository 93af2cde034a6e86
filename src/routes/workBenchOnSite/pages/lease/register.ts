import { defineRecord } from '@/records/defineRecord'
import type { Lines } from '@/records/lines'
import type { Amount, Rows } from '@/records/record'
import { siteBadge } from '@/records/states'
import { price } from '@/utils/money'
import { type Contracted, contractFields, supplierOfContract } from '../../../projectFields'

interface Device {
  device_name: string
  unit: string
  unit_price: Amount
  enter_time: string
  /** The numbers of all machines in this line, joined by ",". */
  device_num: string
  remark: string
}
interface Registration extends Contracted {
  item: Device[]
}

/** The columns of the table. The form and the pop-up mark the required fields with a star. */
const columnsWith = (star: string): Rows<Device> => ({
  [`设备名称及规格${star}`]: 'device_name',
  计价单位: 'unit',
  '单价（元）': 'unit_price',
  [`进场日期${star}`]: 'enter_time',
  [`设备编号${star}`]: 'device_num',
  备注: 'remark',
})

const devices: Lines<Registration, Device> = {
  title: '申报明细',
  columns: columnsWith('*'),
  popup: columnsWith('*'),
  popupTitle: '明细',
  live: true,
  add: [
    {
      text: '添加行',
      row: () => ({
        ...{ device_name: '', unit: '', unit_price: '', enter_time: '', device_num: '', remark: '' },
      }),
    },
  ],
  editor: {
    title: '申报明细',
    fields: {
      device_name: { title: '设备名称', required: true },
      unit: { title: '计价单位', placeholder: '请输入单位' },
      unit_price: {
        title: '单价（元）',
        kind: 'inputNumber',
        shows: ({ unit_price }) => unit_price && `${price(unit_price)}元`,
        color: () => '#f56c6c',
      },
      enter_time: { title: '进场日期', kind: 'datePicker', required: true },
      device_num: { title: '设备编号', required: true },
      remark: { title: '备注', kind: 'textarea' },
    },
  },
}

export default defineRecord<Registration>({
  marking: 'lease_register',
  name: '进场登记',
  api: '/project/lease/register',
  right: 'sceneMan/lease/register',

  fields: { ...contractFields, supplier: supplierOfContract },

  card: {
    title: 'project_id',
    badge: siteBadge,
    rows: [
      { 关联合同: 'procurement_contract_id' },
      { 供应商: 'supplier' },
      { 登记日期: 'createtime', 登记人: 'creator_name' },
      { 所属公司: 'firm_name' },
    ],
  },

  form: {
    inserts: { 2: { 供应商: 'supplier' } },
    lines: { item: devices },
  },

  detail: { tables: { item: { ...devices, columns: columnsWith('') } } },
})
