import dayjs from 'dayjs'
import { checkContract, contract, supplier } from '../contracted'
import {
  amount,
  type Call,
  type Data,
  date,
  day,
  defineType,
  files,
  fixed,
  input,
  money,
  number,
  ofProject,
  pick,
  radio,
  refuse,
  remark,
  sum,
} from '../define'
import { ofWorker, periodOf, wages, wagesOf } from '../wages'

/* The work of labourers, registered line by line. */

export const team = pick('team_id', '关联班组', 'labour_team')
export const worker = pick('roster_id', '工人', 'labour_roster')
export const names = { roster_id: 'worker_name' }

/** The sites of the first company by team. With `source` 2, a supplier provides the team. */
export const sites = {
  钢筋一班: { project_id: '临江新城三期安置房', team_id: '钢筋一班', source: 1 },
  砌筑班组: {
    project_id: '临江新城三期安置房',
    team_id: '众匠砌筑抹灰班组（临江新城三期安置房项目）',
    source: 2,
    supplier: '众匠建筑劳务有限公司',
  },
  木工二班: { project_id: '云溪区第二实验小学', team_id: '木工二班', source: 1 },
}

/** Refuses several lines for the same worker. */
export function needOneLineEach(title: string, item: readonly Data[]) {
  const known = new Set()
  for (const { roster_id, worker_name } of item) {
    if (known.has(String(roster_id))) refuse(`${worker_name}在${title}中重复`)
    known.add(String(roster_id))
  }
}

const rates = (cost: number) => ({
  ...{ cost, overtime_cost: cost / 8 },
  ...{ worker_cost: cost, worker_overtime_cost: cost / 8 },
})
const days = (roster_id: string, quantity: number, cost: number, overtime_min = 0) => ({
  ...{ roster_id, type: 0, quantity, overtime_min },
  ...rates(cost),
})
const pieces = (roster_id: string, type_id: string, quantity: number, price: number) => ({
  ...rates(price),
  ...{ roster_id, type: 1, type_id, quantity, overtime_min: 0 },
})

const priced = (line: Data): Data => {
  const work = amount(line.quantity).times(amount(line.cost)).toFixed(2)
  const overtime = amount(line.overtime_min).times(amount(line.overtime_cost)).toFixed(2)
  return {
    ...line,
    work_wage: work,
    overtime_wage: overtime,
    total_wage: amount(work).plus(overtime).toFixed(2),
  }
}
const isDayWork = ({ type }: Data) => Number(type) === 0

/** Refuses the same work twice, and more than three working days per calendar day: a long shift can count as two. */
function needDays(register: Data, call: Call) {
  const [first, last] = periodOf(register)
  const isNamed = ({ start_time, end_time }: Data) => Boolean(start_time && end_time)
  const isSame = ({ project_id, reasons }: Data) =>
    String(project_id) === String(register.project_id) && reasons === register.reasons

  for (const { roster_id, worker_name, quantity } of register.item.filter(isDayWork)) {
    const meanwhile = wages(call, 'earned', { roster_id: String(roster_id) }).filter(({ line, record }) => {
      const [from, to] = periodOf(record)
      return isDayWork(line) && from <= last && to >= first
    })
    const check = (others: typeof meanwhile, most: number, mistake: string) => {
      const days = [first, last, ...others.flatMap(({ record }) => periodOf(record))].sort()
      const [from = first, to = last] = [days[0], days.at(-1)]
      const count = Number(sum([{ quantity }, ...others.map(({ line }) => line)], 'quantity'))
      if (count > most * (dayjs(to).diff(from, 'day') + 1))
        refuse(`${worker_name}在${from}至${to}共记了${count}个工，${mistake}，请核对用工时间`)
    }
    const same = meanwhile.filter(({ record }) => isSame(record))
    if (same.length) check(same, 1, '同一用工不能重复登记')
    const named = meanwhile.filter(({ record }) => isNamed(record))
    if (isNamed(register)) check(named, 3, '超过了实际天数')
  }
}

export default defineType({
  marking: 'labour_register',
  name: '用工登记',
  api: '/labourservice/register',
  approval: true,
  form: [
    input('reasons', '用工事由', { required: true }),
    ofProject,
    contract,
    radio('source', '班组来源', { 1: '自有班组', 2: '供应商' }, { value: '1' }),
    supplier,
    team,
    date('register_time', '用工登记日期', { required: true }),
    date('start_time', '用工开始时间'),
    date('end_time', '用工结束时间'),
    fixed('total_wage_money', '累计工资(元)', { value: '0.00' }),
    remark(),
    files(),
  ],
  search: ['reasons', 'project_id', 'supplier', 'team_id', 'register_time', 'firm_id', 'approve_status'],
  lines: {
    item: [
      worker,
      pick('type_id', '分项名称', 'subentry_type'),
      number('cost', '日薪/单价'),
      money('overtime_cost', '加班费'),
      money('worker_cost', '点工工价'),
      money('worker_overtime_cost', '加班费'),
      number('quantity', '工天/工程量'),
      number('overtime_min', '加班时长'),
    ],
  },
  names,
  derived: {
    item: ({ item }, call) =>
      item.map((line: Data) => {
        const { type_name: work_type_name, ...worker } = ofWorker(line, call)
        const { extra } = call.find('subentry_type', line.type_id) ?? {}
        return priced({ ...worker, work_type_name, extra, ...line })
      }),
    total_wage_money: ({ item }) => sum(item, 'total_wage'),
  },
  beforeSave: checkContract,
  limits: (register, call) => {
    needOneLineEach('记工明细', register.item)
    const [first, last] = periodOf(register)
    if (first > last) refuse('用工结束时间不能早于开始时间')
    needDays(register, call)
  },
  kept: ({ project_id, item }, call) => {
    const asked = item.find(({ roster_id, total_wage }: Data) => {
      const whose = { roster_id: String(roster_id), project_id: String(project_id) }
      const others = amount(wagesOf(call, 'earned', whose)).minus(amount(total_wage))
      return others.lt(wagesOf(call, 'applied', whose))
    })
    return asked && `${asked.worker_name}的这笔工资已申请付款，不能删除`
  },
  seeds: [
    {
      reasons: '六层梁板钢筋绑扎',
      ...sites.钢筋一班,
      register_time: day(-15),
      start_time: day(-45),
      end_time: day(-16),
      item: [days('张铁柱', 26, 360, 12), days('李大勇', 25, 350), days('王秀兰', 26, 240)],
      creator: '高伟',
      createtime: `${day(-15)} 17:10:00`,
    },
    {
      reasons: '一层砌体砌筑',
      ...sites.砌筑班组,
      register_time: day(-12),
      start_time: day(-40),
      end_time: day(-13),
      item: [
        pieces('陈家旺', '砌体砌筑', 42.5, 280),
        pieces('杨满仓', '砌体砌筑', 38, 280),
        days('周小妹', 24, 230),
      ],
      creator: '高伟',
      createtime: `${day(-12)} 17:30:00`,
    },
    {
      reasons: '教学楼二层模板安装',
      ...sites.木工二班,
      register_time: day(-9),
      start_time: day(-38),
      end_time: day(-10),
      item: [
        pieces('赵永刚', '模板安装', 310, 46),
        pieces('刘建设', '模板安装', 295.5, 46),
        days('吴根生', 20, 400),
      ],
      creator: '梁晨',
      createtime: `${day(-9)} 18:05:00`,
    },
    {
      reasons: '八层柱钢筋绑扎',
      ...sites.钢筋一班,
      register_time: day(-1),
      start_time: day(-1),
      end_time: day(-1),
      item: [days('张铁柱', 1, 360, 2), days('李大勇', 1, 350), days('王秀兰', 0.5, 240)],
      approve_status: 1,
      createtime: `${day(-1)} 18:20:00`,
    },
  ],
})
