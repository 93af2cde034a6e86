import {
  type Call,
  type Data,
  date,
  day,
  defineType,
  files,
  ids,
  pick,
  radio,
  refuse,
  textarea,
} from '../define'

const own = (record: Data, { session }: Call) => record.creator === session.user

const report = defineType({
  marking: 'work_report',
  name: '工作汇报',
  api: '/admin/report',
  right: { see: '', add: '', edit: '', del: '' },
  form: [
    radio('report_type', '汇报类型', { 1: '日报', 2: '周报', 3: '月报' }, { required: true }),
    textarea('report_content', '汇报详情', { required: true }),
    textarea('trail_plan', '明日计划', { required: true }),
    pick('report_man', '汇报对象', 'admin_user', { required: true, props: { radio: 0 } }),
    files(),
  ],
  buttons: { is_edit: own, is_del: own },
  filters: {
    search_type: () => true,
    report_time: (report, date) => report.createtime.startsWith(date),
  },
  /** `search_type` 0: written by the user, 1: addressed to the user. Without it, as when a report is opened: both. */
  shows: (report, call) => {
    const mine = own(report, call)
    const toMe = ids(report.report_man).includes(call.session.user)
    const asked = String(call.body.search_type)
    return (mine && asked !== '1') || (toMe && asked !== '0')
  },
  seeds: [
    {
      report_type: 2,
      report_content: '完成三期安置房主体六层混凝土浇筑，钢筋绑扎进度正常。',
      trail_plan: '推进七层模板安装，组织一次安全专项检查。',
      report_man: '王建国',
    },
    {
      report_type: 1,
      report_content: '整理采购合同台账，核对本月钢材到货数量。',
      trail_plan: '与供应商确认下周混凝土供应计划。',
      report_man: '王建国,陈志远',
    },
    {
      creator: '高伟',
      report_type: 1,
      report_content: '现场塔吊例行检查完成，未发现隐患。',
      trail_plan: '安排外架搭设验收。',
      report_man: '李晓峰',
    },
  ],
})

const schedule = defineType({
  marking: 'work_schedule',
  name: '日程',
  api: '/admin/schedule',
  right: { see: '', add: '', edit: '', del: 'allDel' },
  title: 'schedule',
  form: [
    date('plan_start_time', '计划开始时间', { required: true }),
    date('plan_end_time', '计划结束时间', { required: true }),
    radio('execute_status', '状态', { 1: '待办', 2: '已办' }, { required: true, value: '1' }),
    textarea('schedule', '日程内容', { required: true }),
  ],
  beforeSave: plan => {
    if (plan.plan_end_time < plan.plan_start_time) refuse('计划结束时间不能早于计划开始时间')
  },
  range: 'plan_start_time',
  shows: own,
  seeds: [
    { plan_start_time: day(-3), plan_end_time: day(-3), execute_status: 2, schedule: '参加项目周例会' },
    {
      plan_start_time: day(1),
      plan_end_time: day(2),
      execute_status: 1,
      schedule: '到滨河路项目现场检查进度',
    },
    {
      creator: 'manager',
      plan_start_time: day(1),
      plan_end_time: day(1),
      execute_status: 1,
      schedule: '部门月度总结',
    },
  ],
})

export default [report, schedule]
