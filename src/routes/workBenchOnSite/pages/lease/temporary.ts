import { defineRecord } from '@/records/defineRecord'
import type { Amount, Filed, Id, Rows } from '@/records/record'
import { siteBadge } from '@/records/states'
import { sum } from '@/utils/money'

interface Use {
  device_name: string
  unit: string
  unit_price: Amount
  start_time: string
  end_time: string
  run_num: Amount
  clearing_money: Amount
  remark: string
}
interface TemporaryMachinery extends Filed {
  theme: string
  project_id: Id
  supplier: Id
  filling_time: string
  total_clearing_money: Amount
  item: Use[]
}

const title = '结算明细'
const columnsWith = (device: string, money: string): Rows<Use> => ({
  [device]: 'device_name',
  计价单位: 'unit',
  '单价（元）': 'unit_price',
  使用开始时间: 'start_time',
  使用结束时间: 'end_time',
  运行量: 'run_num',
  [money]: 'clearing_money',
  备注: 'remark',
})
const shown = columnsWith('设备名称及规格', '全额（元）')

export default defineRecord<TemporaryMachinery>({
  marking: 'lease_temporary',
  name: '临时机械登记',
  api: '/project/lease/temporary',
  right: 'sceneMan/lease/temporary',

  fields: {
    project_id: { from: 'project' },
    supplier: { from: 'supplier' },
    total_clearing_money: { fixed: true },
  },

  card: {
    title: 'theme',
    badge: siteBadge,
    rows: [
      { 项目名称: 'project_id' },
      { 供应商: 'supplier' },
      { '登记金额(元)': 'total_clearing_money', 填报日期: 'filling_time' },
      { 登记日期: 'createtime', 填报人: 'creator_name' },
      { 所属公司: 'firm_name' },
    ],
  },

  form: {
    computed: { total_clearing_money: ({ item }) => sum(...item.map(line => line.clearing_money)) },
    lines: {
      item: {
        title,
        columns: columnsWith('设备名称及规格*', '金额（元）'),
        live: true,
        add: [
          {
            text: '添加行',
            row: () => ({
              ...{ device_name: '', unit: '', unit_price: '', start_time: '', end_time: '' },
              ...{ run_num: '', clearing_money: '', remark: '' },
            }),
          },
        ],
        editor: {
          title,
          fields: {
            device_name: { title: '设备名称', required: true },
            unit: { title: '计价单位', placeholder: '请输入单位' },
            unit_price: { title: '单价（元）', kind: 'inputNumber' },
            start_time: { title: '使用开始时间', kind: 'datePicker', placeholder: '请选择开始时间' },
            end_time: { title: '使用结束时间', kind: 'datePicker', placeholder: '请选择结束时间' },
            run_num: { title: '运行量', kind: 'inputNumber' },
            clearing_money: { title: '金额（元）', kind: 'inputNumber', required: true },
            remark: { title: '备注', kind: 'textarea' },
          },
        },
      },
    },
  },

  detail: { tables: { item: { title, columns: shown, popup: shown, popupTitle: '明细' } } },
})
