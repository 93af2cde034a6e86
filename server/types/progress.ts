import dayjs from 'dayjs'
import {
  type Call,
  type Data,
  type Declaration,
  date,
  day,
  defineType,
  fieldsOf,
  files,
  input,
  nest,
  number,
  ofProject,
  pick,
  refuse,
  remark,
  textarea,
} from '../define'

const days = (from: string, to: string) => dayjs(to).diff(from, 'day')

function checkPeriod(start: string, end: string) {
  if (start && end && end < start) refuse('结束时间不能早于开始时间')
}

/** The progress of several tasks in percent, weighted by their duration. */
function progressOf(tasks: readonly Data[]) {
  const length = (task: Data) => Number(task.duration) || 1
  const total = tasks.reduce((sum, task) => sum + length(task), 0)
  const done = tasks.reduce((sum, task) => sum + length(task) * task.progress, 0)
  return total ? Math.round(done / total) : 0
}

const plan = defineType({
  marking: 'progress_total',
  name: '总进度计划',
  // The picker calls the second path.
  api: ['/project/progress/total', '/project/progress_total'],
  approval: true,
  title: 'progress_name',
  form: [
    ofProject,
    date('compile_time', '编制日期', { required: true }),
    number('duration', '工期(天)'),
    date('plan_start_time', '计划开始时间', { required: true }),
    date('plan_end_time', '计划结束时间', { required: true }),
    remark(),
    files(),
  ],
  derived: {
    project_status: fieldsOf('project_list', 'project_id')('project_status'),
    progress: ({ id }, call) =>
      progressOf(
        call.all('progress_son', { progress_id: id, approve_status: 99 }).filter(({ pid }) => !Number(pid)),
      ),
  },
  filters: {
    /** Only plans with a task for the user. */
    mine: ({ id }, _, call) =>
      call.all('progress_son', { progress_id: id, principal: call.session.user }).length,
  },
  beforeSave: (plan, call) => {
    plan.progress_name = `${call.names('project_list', plan.project_id)}总进度计划`
  },
  /** Forms only offer projects without a plan, but two drafts for the same project can both be submitted. */
  limits: ({ project_id, plan_start_time, plan_end_time }, call) => {
    checkPeriod(plan_start_time, plan_end_time)
    const [known] = call.all('progress_total', { project_id, approve_status: 99 })
    if (known) refuse(`该项目已有「${known.progress_name}」`)
  },
  seeds: [
    ['临江市人民医院门诊楼装修', 365, 180, '袁磊', 99],
    ['滨河路道路提升改造', 235, 330, '欧阳振华', 99],
    ['临江新城三期安置房', 180, 365, '高伟', 99],
    ['云溪区第二实验小学', 120, 300, '梁晨', 99],
    ['云溪河防洪堤加固', 105, 240, '欧阳振华', 99],
    ['澄湖公园景观绿化', -10, 150, '袁磊', 1],
  ].map(([project_id, ago, duration, creator, approve_status]) => ({
    progress_name: `${project_id}总进度计划`,
    project_id,
    compile_time: day(-Number(ago) - 15),
    plan_start_time: day(-Number(ago)),
    plan_end_time: day(Number(duration) - Number(ago)),
    duration,
    creator,
    approve_status,
  })),
})

/** The approved reports on a task, the newest last. */
const reports = ({ id }: Data, call: Call) =>
  call.all('progress_write', { proress_son_id: id, approve_status: 99 })
const ofPlan = fieldsOf('progress_total', 'progress_id')
const below = ({ id }: Data, call: Call) => call.all('progress_son', { pid: id, approve_status: 99 })
/** The progress and end that were reported on the task itself. Later reports can leave out the end. */
function reported(task: Data, call: Call) {
  const known = reports(task, call)
  const progress = Number(known.at(-1)?.this_progress ?? 0)
  const end = known.findLast(({ end_time }) => end_time)?.end_time ?? ''
  return { progress, act_end_time: progress < 100 ? '' : end }
}
/** The subtasks of a task. Those without reports take over what was reported before the task was split. */
const partsOf = (task: Data, call: Call) =>
  below(task, call).map(part => (part.act_start_time ? part : { ...part, ...reported(task, call) }))
const firstDay = (days: string[]) => days.filter(Boolean).toSorted()[0] ?? ''

const filters: Declaration['filters'] = {
  start_time: (task, from) => task.end_time >= from,
  end_time: (task, to) => task.start_time <= to,
  act_start_time: (task, from) => task.act_start_time && (task.act_end_time || day(0)) >= from,
  act_end_time: (task, to) => task.act_start_time && task.act_start_time <= to,
  // Pages send the names together with the ids in `principal`, and the ids do the filtering.
  principal_name: () => true,
  /** 1: only approved tasks, from which users choose one to report on. */
  search_type: (task, type) => type !== '1' || task.approve_status === 99,
}

type Planned = [task_name: string, from: number, to: number, principal: string]
const phase = (
  project: string,
  ...[task_name, from, to, principal, parts = []]: [...Planned, Planned[]?]
): Data => ({
  progress_id: `${project}总进度计划`,
  task_name,
  start_time: day(from),
  end_time: day(to),
  duration: to - from + 1,
  principal,
  creator: '高伟',
  approve_status: 99,
  children: parts.map(part => phase(project, ...part)),
})

const task = defineType({
  marking: 'progress_son',
  name: '计划明细',
  api: '/project/progress/son',
  approval: true,
  tree: true,
  form: [
    input('task_name', '任务名称', { required: true }),
    pick('pid', '上级任务', 'progress_son'),
    date('start_time', '计划开始时间', { required: true }),
    date('end_time', '计划结束时间', { required: true }),
    number('duration', '计划工期（天）'),
    pick('principal', '负责人', 'admin_user', { required: true }),
    textarea('describe', '计划描述'),
    remark(),
    files(),
  ],
  refers: { progress_id: 'progress_total' },
  derived: {
    project_id: ofPlan('project_id'),
    project_name: ofPlan('project_name'),
    // The progress of a task with subtasks follows from these.
    progress: (task, call) => {
      const parts = partsOf(task, call)
      return parts.length ? progressOf(parts) : reported(task, call).progress
    },
    act_start_time: (task, call) =>
      firstDay([...below(task, call).map(part => part.act_start_time), reports(task, call)[0]?.start_time]),
    act_end_time: (task, call) => {
      const parts = partsOf(task, call)
      if (!parts.length) return reported(task, call).act_end_time
      const ends = parts.map(part => part.act_end_time)
      return ends.every(Boolean) ? ends.toSorted().at(-1) : ''
    },
  },
  filters,
  reads: {
    /** The tree of a plan. */
    list: call => {
      const order = { sort: 'asc', sort_field: 'start_time' }
      return nest(call.page(call.shown('progress_son'), { ...call.body, ...order }, { filters }).list)
    },
  },
  beforeSave: (values, call) => {
    const plan = call.find('progress_total', values.progress_id)
    if (!plan) refuse('该项目没有总进度计划')
    const above = call.find('progress_son', values.pid)
    if (above && String(above.progress_id) !== String(plan.id)) refuse('上级任务不属于该总进度计划')
  },
  limits: ({ start_time, end_time }) => checkPeriod(start_time, end_time),
  seeds: [
    phase('临江市人民医院门诊楼装修', '门诊楼装修', -365, -186, '袁磊'),
    phase('滨河路道路提升改造', '雨水管网', -235, -131, '程晓东'),
    // Work on this project has stopped here.
    phase('滨河路道路提升改造', '路基路面', -130, 94, '欧阳振华'),
    phase('临江新城三期安置房', '基础施工', -180, -121, '罗军', [
      ['桩基工程', -180, -151, '罗军'],
      ['承台及地下室', -150, -121, '罗军'],
    ]),
    phase('临江新城三期安置房', '主体结构', -120, 29, '高伟', [
      ['1#楼主体结构', -120, 14, '高伟'],
      ['2#楼主体结构', -105, 29, 'staff'],
    ]),
    phase('临江新城三期安置房', '装饰装修', 30, 149, '高伟'),
    phase('云溪区第二实验小学', '教学楼基础', -120, -61, '梁晨'),
    phase('云溪区第二实验小学', '教学楼主体结构', -60, 60, 'staff'),
    phase('云溪区第二实验小学', '装饰及室外工程', 61, 179, '梁晨'),
    phase('云溪河防洪堤加固', '清基及垫层', -105, -46, '欧阳振华'),
    phase('云溪河防洪堤加固', '护坡混凝土', -45, 134, '程晓东'),
  ],
})

const report = defineType({
  marking: 'progress_write',
  name: '进度填报',
  api: '/project/progress/write',
  calls: { deletes: 'path' },
  approval: true,
  title: 'task_name',
  form: [
    date('start_time', '实际开始时间', { required: true }),
    date('end_time', '实际结束时间'),
    number('duration', '实际施工天数'),
    date('filling_time', '填报日期', { required: true }),
    number('this_progress', '填报当前进度%', { max: 100 }),
    remark(),
    files(),
  ],
  refers: { proress_son_id: 'progress_son' },
  derived: {
    task_name: fieldsOf('progress_son', 'proress_son_id')('task_name'),
    build_days: ({ duration }) => duration,
    /** The progress in the previous report on the task. */
    org_progress: ({ id, proress_son_id }, call) =>
      reports({ id: proress_son_id }, call)
        .filter(report => report.id < id)
        .at(-1)?.this_progress ?? 0,
    pla_progress: ({ proress_son_id, filling_time }, call) => {
      const { start_time, duration } = call.find('progress_son', proress_son_id) ?? {}
      return Number(duration) ? (((days(start_time, filling_time) + 1) / duration) * 100).toFixed(2) : '0.00'
    },
    status: ({ this_progress, pla_progress }) => Number(Number(this_progress) >= Number(pla_progress)),
  },
  reads: {
    'my_progress/list': call =>
      call.ask('progress_total', 'list', { ...call.body, approve_status: 99, mine: 1 }),
  },
  beforeSave: (values, call) => {
    const task = call.find('progress_son', values.proress_son_id)
    if (!task) refuse('请选择任务')
    if (below(task, call).length) refuse('该任务有下级任务，请填报下级任务的进度')
  },
  limits: ({ start_time, end_time }) => checkPeriod(start_time, end_time),
  seeds: [
    ['门诊楼装修', 364, 188, 100, 99],
    ['雨水管网', 233, 137, 100, 99],
    ['桩基工程', 178, 150, 100, 99],
    ['承台及地下室', 149, 122, 100, 99],
    ['教学楼基础', 119, 62, 100, 99],
    ['路基路面', 128, 60, 15, 99],
    ['1#楼主体结构', 118, 60, 45, 99],
    ['清基及垫层', 104, 47, 100, 99],
    ['2#楼主体结构', 100, 40, 40, 99],
    ['教学楼主体结构', 59, 8, 42, 99],
    ['护坡混凝土', 44, 6, 20, 99],
    ['1#楼主体结构', 59, 2, 74, 1],
  ].map(([proress_son_id, from, to, this_progress, approve_status]) => ({
    proress_son_id,
    start_time: day(-Number(from)),
    end_time: day(-Number(to)),
    duration: Number(from) - Number(to) + 1,
    filling_time: day(-Number(to)),
    this_progress,
    approve_status,
    creator: '罗军',
    createtime: `${day(-Number(to))} 17:30:00`,
  })),
})

export default [plan, task, report]
