import {
  type Call,
  type Data,
  date,
  day,
  defineType,
  files,
  ids,
  image,
  input,
  linesOf,
  money,
  number,
  partner,
  pick,
  radio,
  refuse,
  remark,
} from '../define'
import { teamStatistics, wageFigures, workerStatistics } from '../wages'

const membersOf = ({ id }: Data, call: Call) => call.all('labour_roster', { team_id: id })

const team = defineType({
  marking: 'labour_team',
  name: '劳务班组',
  api: '/labourservice/team',
  readers: ['financeManagement/trade'],
  form: [
    radio('source', '班组来源', { 1: '自有班组', 2: '供应商' }, { required: true, value: '1' }),
    pick('supplier', '供应商', partner),
    input('team_name', '班组名称', { required: true }),
    pick('principal', '班组负责人', 'admin_user', { required: true }),
    input('team_phone', '联系电话', { required: true }),
    remark(),
    files(),
  ],
  /** When a supplier's team is on site. */
  further: [date('start_time', '进场日期'), date('end_time', '退场日期')],
  search: ['team_name', 'principal', 'supplier', 'firm_id', 'time'],
  derived: {
    worker_count: (team, call) => membersOf(team, call).length,
    item: (team, call) =>
      membersOf(team, call).map(
        ({ id, worker_name, worker_sex, id_number, worker_phone, type_name, worker_cost }) => ({
          id,
          man_id: id,
          ...{ worker_name, worker_sex, id_number, worker_phone, type_name, worker_cost },
        }),
      ),
  },
  beforeSave: team => {
    if (Number(team.source) === 1) team.supplier = ''
  },
  /** Each worker stores their team. The form of a team sends its workers, so update them. */
  afterSave: (team, call) => {
    if (!call.body.item) return
    const wanted = ids(linesOf(call.body.item).map(({ man_id }) => man_id))
    for (const worker of membersOf(team, call))
      if (!wanted.includes(worker.id)) call.change(worker, { team_id: '' })
    for (const id of wanted) {
      const worker = call.record('labour_roster', id)
      if (ids(worker.team_id)[0] === team.id) continue
      if (ids(worker.team_id).length) refuse(`${worker.worker_name}已在${worker.team_name}`)
      call.change(worker, { team_id: team.id })
    }
  },
  reads: teamStatistics,
  seeds: [
    { source: 1, team_name: '钢筋一班', principal: '高伟', team_phone: '13700040001' },
    { source: 1, team_name: '木工二班', principal: '梁晨', team_phone: '13700040002' },
    {
      source: 2,
      supplier: '众匠建筑劳务有限公司',
      team_name: '众匠砌筑抹灰班组（临江新城三期安置房项目）',
      principal: '高伟',
      team_phone: '13700040003',
      start_time: day(-55),
      end_time: day(125),
    },
  ].map(team => ({ ...team, createtime: `${day(-60)} 09:30:00` })),
})

/** Marks teams as changed. Otherwise, saving a form that was opened before would restore the previous workers. */
const touch = (call: Call, ...teams: unknown[]) => {
  for (const id of new Set(ids(teams.join()))) call.change(call.record('labour_team', id), {})
}

const worker = defineType({
  marking: 'labour_roster',
  name: '工人花名册',
  api: '/labourservice/roster',
  form: [
    input('worker_name', '姓名', { required: true }),
    radio('worker_sex', '性别', { 1: '男', 2: '女', 0: '未知' }, { value: '1' }),
    input('id_number', '身份证号', { required: true }),
    number('worker_age', '年龄'),
    input('worker_phone', '联系电话', { required: true }),
    input('address', '家庭住址'),
    pick('type_id', '工种', 'worker_craft_type', { required: true }),
    radio('worer_nature', '工人性质', { 1: '自有工人', 2: '劳务分包', 3: '临时用工' }, { required: true }),
    pick('team_id', '所属班组', 'labour_team'),
    input('bank_name', '开户银行'),
    input('bank_number', '银行卡号'),
    remark(),
    money('worker_cost', '点工工价(元/工天)'),
    money('overtime_cost', '加班费(元/小时)'),
    image('worker_photo', '图片'),
    files(),
  ],
  search: ['worker_name', 'id_number', 'type_id', 'worer_nature', 'team_id', 'firm_id', 'time'],
  /** 0: workers without a team. */
  filters: { team_id: (worker, team) => String(worker.team_id || 0) === team },
  derived: wageFigures,
  afterSave: ({ team_id }, call, before) => {
    if (String(team_id) !== String(before?.team_id ?? '')) touch(call, team_id, before?.team_id)
  },
  beforeDelete: ({ team_id }, call) => touch(call, team_id),
  reads: workerStatistics,
  seeds: [
    ['张铁柱', 1, 46, '钢筋工', 1, '钢筋一班', 360],
    ['李大勇', 1, 38, '钢筋工', 1, '钢筋一班', 350],
    ['王秀兰', 2, 41, '普工', 1, '钢筋一班', 240],
    ['赵永刚', 1, 52, '木工', 1, '木工二班', 380],
    ['刘建设', 1, 35, '木工', 1, '木工二班', 370],
    ['陈家旺', 1, 44, '砌筑工', 2, '众匠砌筑抹灰班组（临江新城三期安置房项目）', 340],
    ['杨满仓', 1, 49, '砌筑工', 2, '众匠砌筑抹灰班组（临江新城三期安置房项目）', 340],
    ['周小妹', 2, 33, '普工', 2, '众匠砌筑抹灰班组（临江新城三期安置房项目）', 230],
    ['吴根生', 1, 40, '架子工', 3, '', 400],
    ['郑海涛', 1, 29, '电工', 3, '', 390],
    ['买买提·阿不都热合曼', 1, 31, '焊工', 3, '', 420],
    ['何春燕', 2, 45, '普工', 3, '', 220],
  ].map(
    ([worker_name, worker_sex, worker_age, type_id, worer_nature, team_id, worker_cost], index): Data => ({
      worker_name,
      worker_sex,
      worker_age,
      type_id,
      worer_nature,
      team_id,
      worker_cost,
      overtime_cost: Number(worker_cost) / 8,
      id_number: `320501${2026 - Number(worker_age)}0315${1010 + index}`,
      worker_phone: `137000500${String(index + 1).padStart(2, '0')}`,
      address: '江苏省临江市云溪区',
      bank_name: '临江商业银行',
      bank_number: `62220000000000${1000 + index}`,
    }),
  ),
})

export default [team, worker]
