import type { Entry } from '@/records/actions'
import { defineRecord } from '@/records/defineRecord'
import type { Amount, AnyRecord } from '@/records/record'
import { today } from '@/utils/dates'
import { optionsOf } from '@/utils/labels'
import { product } from '@/utils/money'
import { type Contracted, contractFields } from '../../../projectFields'

interface Run {
  id: number
  filling_time: string
  start_time: string
  end_time: string
  run_num: Amount
  creator_name: string
  remark: string
}
/** A leased machine, from its entry to its exit. */
interface Device extends Contracted {
  version?: number
  device_name: string
  device_num: string
  status: number
  enter_time: string
  exit_time: string
  unit: string
  unit_price: Amount
  total_run_num: Amount
  total_run_money: Amount
  total_clearing_num: Amount
  total_clearing_money: Amount
  not_clearing_num: Amount
  not_clearing_money: Amount
  run_list: Run[]
}

const api = '/project/lease/in_out'
const done = '操作成功！'
const isOnSite = ({ status }: Device) => status === 1

/** Asks for a new run of a machine, or for changes to one. `names` returns the ids for the request. */
const runEntry = (path: string, names: (record: AnyRecord) => object): Entry<AnyRecord> => ({
  url: `${api}/${path}`,
  title: '运行',
  done,
  fields: {
    filling_time: {
      title: '填报时间',
      kind: 'datePicker',
      required: true,
      value: ({ filling_time = today() }) => filling_time,
    },
    period: {
      title: '起止时间',
      kind: 'dateRange',
      required: true,
      value: ({ start_time = '', end_time = '' }) =>
        start_time || end_time ? `${start_time},${end_time}` : '',
    },
    run_num: { title: '运行量', kind: 'inputNumber', value: ({ run_num = '' }) => run_num },
    remark: { title: '备注', kind: 'textarea' },
  },
  sends(record, { period, ...entered }) {
    const [start_time = '', end_time = ''] = String(period).split(',')
    return { ...names(record), ...entered, start_time, end_time }
  },
})

export default defineRecord<Device>({
  marking: 'lease_inOut',
  name: '进出场明细',
  api,
  right: 'sceneMan/lease/inout',
  titles: { detail: '进出场详情' },
  computed: {
    total_run_money: device => product(device.total_run_num, device.unit_price),
    // Changes to a run are sent with the version of its machine, so that the server can refuse outdated ones.
    run_list: ({ run_list = [], version }) => run_list.map(run => ({ ...run, version })),
  },

  fields: { ...contractFields, status: { options: optionsOf(['退场', '进场']) } },

  card: {
    title: 'device_name',
    badge: { field: 'status', styles: { 0: ['退场', '#f56c6c'], 1: ['在场', '#01aa3f'] } },
    rows: [
      { 进场日期: 'enter_time', 退场日期: 'exit_time' },
      { 项目名称: 'project_id' },
      { 供应商: 'supplier' },
      { 累计运行量: 'total_run_num', 累计结算运行量: 'total_clearing_num' },
      { '累计结算金额(元)': 'total_clearing_money' },
      { 所属公司: 'firm_name' },
    ],
  },

  list: { readOnly: true, deletes: 'none', fresh: true },

  detail: {
    applicant: false,
    edits: false,
    fields: {
      project_id: { title: '项目名称' },
      procurement_contract_id: { title: '合同名称' },
      supplier: { title: '供应商' },
      device_name: { title: '设备名称及规格' },
      device_num: { title: '设备编号' },
      enter_time: { title: '进场日期' },
      unit: { title: '计价单位' },
      unit_price: { title: '单价(元)' },
      total_run_num: { title: '累计运行量' },
      total_run_money: { title: '累计金额(元)' },
      total_clearing_num: { title: '累计结算运行量' },
      total_clearing_money: { title: '累计结算金额(元)' },
      not_clearing_num: { title: '未结算运行量' },
      not_clearing_money: { title: '剩余可结算金额(元)' },
      exit_time: { title: '退场日期' },
    },
    tables: {
      run_list: {
        title: '记录明细',
        columns: {
          填报日期: 'filling_time',
          开始时间: 'start_time',
          结束时间: 'end_time',
          运行量: 'run_num',
          创建人: 'creator_name',
          备注: 'remark',
        },
        actions: [
          { text: '修改', asks: runEntry('run_edit', ({ id }) => ({ id })) },
          { text: '删除', color: '#f56c6c', asks: { url: `${api}/run_del`, method: 'GET', done } },
        ],
      },
    },
    buttons: [
      {
        text: '运行',
        when: isOnSite,
        asks: runEntry('run_add', ({ id, version }) => ({ register_item_id: id, version })),
      },
      {
        text: '退场',
        when: isOnSite,
        asks: {
          url: `${api}/exit`,
          fields: { exit_time: { title: '退场日期', kind: 'datePicker', required: true, value: today } },
          sends: ({ id, version }, { exit_time }) => ({ register_item_id: id, version, exit_time }),
          done: '退场成功！',
        },
      },
    ],
  },
})
