import { isSame } from '@/forms/choices'
import { numberMistake } from '@/forms/numbers'
import { defineRecord } from '@/records/defineRecord'
import { findLine } from '@/records/form/changes'
import type { Amount, Id, Rows, Text } from '@/records/record'
import { siteBadge } from '@/records/states'
import { labelOf } from '@/utils/labels'
import { product, sum } from '@/utils/money'
import { labourRanges } from '../../searchedDates'
import { addWorkers, contactColumns, type OfWorkers, workersFields } from '../workers'

interface Registration extends OfWorkers {
  reasons: string
  source: Id
  register_time: string
  start_time: string
  end_time: string
  item: Work[]
}
/** The work of one worker: days with overtime, or piece work. */
export interface Work {
  roster_id: Id
  worker_name: Id
  worker_sex: Id
  id_number: Id
  work_type_name: Id
  team_name: Id
  /** 0: day work, 1: piece work. */
  type: number
  /** The type of piece work, and the unit that is counted (`extra`). */
  type_id: Id
  type_name: Id
  extra: Id
  /** The pay for a day or a piece. */
  cost: Amount
  quantity: Amount
  overtime_cost: Amount
  /** In hours. */
  overtime_min: Amount
  work_wage: Amount
  overtime_wage: Amount
  total_wage: Amount
  remark: string
  /** The usual pay of the worker. */
  worker_cost: Amount
  worker_overtime_cost: Amount
}

export const workTypes = ['点工', '工量']

const columnsWith = (unit: string, type_name: Text<Work>): Rows<Work> => ({
  姓名: 'worker_name',
  性别: contactColumns.性别,
  身份证号: 'id_number',
  工种: 'work_type_name',
  班组: 'team_name',
  记工类型: ({ type }) => labelOf(workTypes, type),
  '日薪/单价': 'cost',
  分项名称: type_name,
  '加班费(元/小时)': 'overtime_cost',
  '工天/工程量': 'quantity',
  '加班时长(小时)': 'overtime_min',
  [`上班工资${unit}`]: 'work_wage',
  [`加班工资${unit}`]: 'overtime_wage',
  '合计工资(元)': 'total_wage',
  备注: 'remark',
})

export default defineRecord<Registration>({
  marking: 'labour_register',
  name: '用工登记',
  api: '/labourservice/register',
  right: 'labourService/manage/register',
  titles: { list: '用工登记', approval: '用工登记管理' },

  fields: { ...labourRanges, ...workersFields },
  rules: ({ source }) => ({ supplier: String(source) === '1' ? 'unasked' : undefined }),

  card: {
    title: 'reasons',
    badge: siteBadge,
    rows: [
      { 项目名称: 'project_id' },
      { 用工登记日期: 'register_time' },
      { 用工开始时间: 'start_time', 用工结束时间: 'end_time' },
      { '累计工资(元)': 'total_wage_money' },
      { 登记日期: 'createtime', 登记人: 'creator_name' },
      { 所属公司: 'firm_name' },
    ],
  },

  form: {
    mistake({ item }, stored) {
      for (const work of item) {
        const known = findLine(stored.item, work)
        for (const [name, field] of Object.entries({ 工程量: 'quantity', 单价: 'cost' } as const)) {
          const mistake = !isSame(work[field], known?.[field]) && numberMistake(name, work[field])
          if (mistake) return `${work.worker_name}的${name}：${mistake}`
        }
      }
    },
    lines: {
      item: {
        title: '记工明细',
        key: 'roster_id',
        live: true,
        columns: columnsWith('(元)', 'type_name'),
        add: addWorkers(worker => ({
          roster_id: worker.id,
          worker_name: worker.worker_name,
          worker_sex: worker.worker_sex,
          id_number: worker.id_number,
          work_type_name: worker.type_name,
          team_name: worker.team_name,
          ...{ type: 0, type_id: '', type_name: '', extra: '' },
          cost: worker.worker_cost,
          overtime_cost: worker.overtime_cost,
          ...{ quantity: 0, overtime_min: 0, work_wage: 0, overtime_wage: 0, total_wage: 0, remark: '' },
          worker_cost: worker.worker_cost || 0,
          worker_overtime_cost: worker.overtime_cost,
        })),
        editor: {
          title: '用工登记',
          fields: { remark: { title: '备注', kind: 'textarea', maxlength: 2000, placeholder: '请输入' } },
        },
        computed: {
          work_wage: ({ quantity, cost }) => product(quantity, cost),
          overtime_wage: ({ overtime_min, overtime_cost }) => product(overtime_min, overtime_cost),
          total_wage: ({ work_wage, overtime_wage }) => sum(work_wage, overtime_wage),
        },
        totals: { total_wage_money: 'total_wage' },
      },
    },
  },

  detail: {
    tables: {
      item: {
        title: '记工明细',
        columns: columnsWith('', ({ type, type_name }) => (type ? type_name : '')),
      },
    },
  },
})
