import dayjs from 'dayjs'
import {
  added,
  checkbox,
  type Data,
  type Declaration,
  date,
  dateRange,
  dateTime,
  day,
  defineType,
  type Field,
  files,
  image,
  input,
  month,
  number,
  pick,
  radio,
  refuse,
  remark,
  richText,
  select,
  textarea,
  year,
} from '../define'

const leaveTypes = {
  1: '病假',
  2: '婚假',
  3: '事假',
  4: '调休',
  5: '年假',
  6: '产假',
  7: '护理假',
  8: '丧假',
  9: '其他',
}

/** The number of calendar days, including partial ones. */
const daysOf = ({ start_time, end_time }: Data) =>
  dayjs(end_time).startOf('day').diff(dayjs(start_time).startOf('day'), 'day') + 1
const lengthOf = (title: string) => number('duration', title, { required: true, positive: true })
const hoursOf = ({ start_time, end_time }: Data) => dayjs(end_time).diff(start_time, 'hour', true)

/** A record type for a period in which an employee is away or works overtime. */
const absence = ({
  before = [],
  after = [],
  also = [],
  times = ['开始时间', '结束时间'],
  length,
  longest = daysOf,
  limits,
  ...type
}: Usual) =>
  defineType({
    ...type,
    approval: true,
    form: [
      ...before,
      dateTime('start_time', times[0], { required: true }),
      dateTime('end_time', times[1], { required: true }),
      length,
      ...after,
      files(),
    ],
    search: [
      pick('creator', '申请人', 'admin_user'),
      ...before.filter(({ options }) => options).map(({ name }) => name),
      ...also,
      'firm_id',
      'approve_status',
      'createtime',
    ],
    limits: (record, call) => {
      if (record.end_time < record.start_time) refuse('结束时间不能早于开始时间')
      if (Number(record.duration) > longest(record)) refuse(`${length.title}超过了起止时间`)
      limits?.(record, call)
    },
  })
interface Usual extends Omit<Declaration, 'form'> {
  /** Fields before and after the times. */
  before?: readonly Field[]
  after?: readonly Field[]
  /** Further fields of the search. */
  also?: readonly Field[]
  times?: readonly [start: string, end: string]
  length: Field
  /** The longest duration that the times allow. Default: their number of days. */
  longest?: (record: Data) => number
}

/**
 * Fields that the company has added, of every kind that the form designer offers. Some names are misleading on purpose,
 * such as `advance_money` for a document number: the app must not derive a meaning from them.
 */
const ofTrip = added(
  radio('star', '住宿星级', { 1: '3', 2: '4', 3: '5' }),
  select('transport', '交通工具', { 1: '高铁', 2: '飞机', 3: '自驾' }),
  checkbox('costs', '报销项目', { 1: '交通', 2: '住宿', 3: '餐饮' }, { required: true }),
  input('car', '是否派车', { kind: 'switch' }),
  pick('site', '对接部门', 'department'),
  input('site_name', '会场编号'),
  pick('receiver', '对接人', 'admin_user'),
  pick('companions', '同行人员', 'admin_user', { props: { radio: 0 } }),
  pick('trip_project', '关联项目', 'project_list', { kind: 'projectSelect' }),
  dateRange('stay', '住宿日期'),
  date('ticket_time', '订票日期'),
  dateTime('meeting_time', '会议时间'),
  year('budget_year', '预算年度'),
  month('budget_month', '报销月份'),
  number('distance', '单程里程(公里)'),
  number('x_money', '预借差旅费(元)'),
  input('wage_card', '补贴发放卡号'),
  input('advance_money', '借款单编号'),
  input('mood', '紧急程度', { kind: 'rate', required: true }),
  textarea('agenda', '行程安排'),
  richText('report', '考察要点'),
  image('map', '路线图'),
  files('tickets', '车票', { kind: 'upload' }),
  files('invitation', '邀请函'),
)

const from = (days: number, length: number, more: Data = {}): Data => ({
  start_time: `${day(days)} 09:00:00`,
  end_time: `${day(days + Math.ceil(length) - 1)} 18:00:00`,
  duration: length,
  createtime: `${day(Math.min(days, 2) - 3)} 09:30:00`,
  ...more,
})
/** The time at which a leave is ended. */
const back = (days: number) => `${day(days)} 09:30:00`

export default [
  absence({
    marking: 'staff_leave',
    name: '请假',
    api: '/oawork/staff_leave',
    before: [select('leave_type', '请假类型', leaveTypes, { required: true })],
    length: lengthOf('请假天数'),
    after: [remark('remark', '请假事由')],
    seeds: [
      from(-40, 3, { leave_type: 5, remark: '年假，回老家探亲' }),
      // The seeds that end these leaves refer to their titles.
      from(-12, 2, { leave_type: 3, title: '家中装修', remark: '家中装修，需在场验收' }),
      from(-9, 1, { leave_type: 1, title: '发烧就诊', remark: '发烧就诊', creator: '罗军' }),
      from(-3, 5, { leave_type: 2, remark: '婚假', creator: '欧阳振华' }),
      from(-6, 0.5, { leave_type: 9, remark: '参加家长会', approve_status: -1 }),
      from(2, 1, { leave_type: 4, remark: '调休一天', approve_status: 1, approvals: 1, creator: '高伟' }),
      from(4, 1.5, { leave_type: 3, remark: '办理户口迁移', approve_status: 1 }),
      from(20, 4, { leave_type: 5, remark: '计划休年假', approve_status: 0 }),
    ],
  }),

  absence({
    marking: 'staff_erase_leave',
    name: '销假',
    api: '/oawork/erase_leave',
    before: [pick('source_bills_id', '请假单', 'staff_leave', { kind: 'select', required: true })],
    times: ['实际开始时间', '实际结束时间'],
    // 0 is allowed, for a leave that wasn't taken at all.
    length: number('duration', '实际休假天数', { required: true }),
    after: [radio('yet_vacation', '是否休完', ['否', '是'], { value: '1' }), remark('remark', '销假说明')],
    derived: { source_bills_info: (end, call) => call.find('staff_leave', end.source_bills_id) },
    limits: ({ source_bills_id }, call) => {
      const leave = call.find('staff_leave', source_bills_id) ?? refuse('请选择请假单')
      if (leave.approve_status !== 99) refuse('审批通过的请假才能销假')
      const others = call.all('staff_erase_leave', { source_bills_id })
      if (others.some(({ approve_status }) => approve_status > 0)) refuse('该请假已提交销假')
    },
    seeds: [
      from(-9, 1, {
        source_bills_id: '发烧就诊',
        remark: '已退烧返岗',
        creator: '罗军',
        createtime: back(-8),
      }),
      from(-12, 1, { source_bills_id: '家中装修', createtime: back(-10), approve_status: -1 }),
      from(-12, 1.5, {
        source_bills_id: '家中装修',
        yet_vacation: 0,
        remark: '验收提前完成，第二天下午返岗',
        createtime: back(-2),
        approve_status: 1,
      }),
    ],
  }),

  absence({
    marking: 'staff_evection',
    name: '出差',
    api: '/oawork/evection',
    length: lengthOf('出差天数'),
    after: [remark('remark', '出差事由'), ...ofTrip],
    also: [dateRange('ticket_time', '订票日期')],
    names: { receiver: 'receiver_name' },
    seeds: [
      from(-30, 2, {
        remark: '赴南京参加项目投标',
        star: '3',
        transport: '高铁',
        costs: '交通,住宿',
        car: '开启',
        site: '第一项目部',
        site_name: '3E2',
        receiver: '高伟',
        companions: '罗军,何雨桐',
        trip_project: '云溪区第二实验小学',
        stay: `${day(-30)}~${day(-29)}`,
        ticket_time: day(-32),
        meeting_time: `${day(-30)} 14:00:00`,
        budget_year: day(-30).slice(0, 4),
        budget_month: String(Number(day(-30).slice(5, 7))),
        distance: '312.50',
        x_money: '1500',
        wage_card: '6217000000001234567',
        advance_money: '0042',
        agenda: '第一天：踏勘现场\n第二天：开标',
        report: '<p>重点了解<strong>评标办法</strong></p>',
      }),
      from(-8, 4, { remark: '钢材厂家考察', creator: '唐勇' }),
      from(3, 1, { remark: '云溪区图纸会审', approve_status: 1 }),
    ],
  }),

  absence({
    marking: 'staff_overtime',
    name: '加班',
    api: '/oawork/overtime',
    length: lengthOf('加班时长(小时)'),
    longest: hoursOf,
    after: [remark('remark', '加班事由')],
    seeds: [
      ['混凝土浇筑值守', -21, '21:30'],
      ['周报整理', -13, '20:30', -1],
      ['投标文件装订', -5, '20:30'],
      ['业主汇报材料准备', -2, '20:30', 1],
    ].map(([reason, days, end, approve_status = 99]) => ({
      start_time: `${day(Number(days))} 18:30:00`,
      end_time: `${day(Number(days))} ${end}:00`,
      duration: end === '21:30' ? 3 : 2,
      remark: reason,
      approve_status,
    })),
  }),
]
