import dayjs from 'dayjs'
import {
  type Call,
  type Data,
  date,
  day,
  defineType,
  files,
  input,
  number,
  pick,
  remark,
  textarea,
} from '../define'

const days = (from: string, to: string) => dayjs(to).diff(from, 'day')

const plan = defineType({
  marking: 'progress_total',
  name: '总进度计划',
  // The picker spells it in its own way.
  api: ['/project/progress/total', '/project/progress_total'],
  approval: true,
  title: 'progress_name',
  form: [
    pick('project_id', '项目名称', 'project_list', { required: true }),
    date('compile_time', '编制日期', { required: true }),
    number('duration', '工期(天)'),
    date('plan_start_time', '计划开始时间', { required: true }),
    date('plan_end_time', '计划结束时间', { required: true }),
    remark(),
    files(),
  ],
  derived: {
    project_status: ({ project_id }, call) => call.find('project_list', project_id)?.project_status,
    /** How far its tasks are, each by its length. */
    progress: ({ id }, call) => {
      const tasks = call.all('progress_son', { progress_id: id })
      const length = (task: Data) => Number(task.duration) || 1
      const total = tasks.reduce((sum, task) => sum + length(task), 0)
      const done = tasks.reduce((sum, task) => sum + length(task) * task.progress, 0)
      return total ? Math.round(done / total) : 0
    },
  },
  beforeSave: (plan, call) => {
    plan.progress_name = `${call.names('project_list', plan.project_id)}总进度计划`
  },
  seeds: [
    ['临江新城三期安置房', 180, 365, '高伟', 99],
    ['云溪区第二实验小学', 120, 300, '梁晨', 99],
    ['滨河路道路提升改造', 20, 240, '欧阳振华', 1],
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

/** What was reported of a task, the newest last. */
const reports = ({ id }: Data, call: Call) =>
  call.all('progress_write', { proress_son_id: id, approve_status: 99 })

const task = defineType({
  marking: 'progress_son',
  name: '计划明细',
  approval: true,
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
    project_id: ({ progress_id }, call) => call.find('progress_total', progress_id)?.project_id,
    project_name: ({ progress_id }, call) => call.find('progress_total', progress_id)?.project_name,
    act_start_time: (task, call) => reports(task, call)[0]?.start_time ?? '',
    act_end_time: (task, call) => reports(task, call).at(-1)?.end_time ?? '',
    progress: (task, call) => Number(reports(task, call).at(-1)?.this_progress ?? 0),
  },
  seeds: [
    ['基础施工', 180, 59, '罗军'],
    ['主体结构', 120, 149, '高伟'],
    ['装饰装修', -30, 119, '高伟'],
  ].map(([task_name, ago, length, principal]) => ({
    progress_id: '临江新城三期安置房总进度计划',
    task_name,
    start_time: day(-Number(ago)),
    end_time: day(Number(length) - Number(ago)),
    duration: Number(length) + 1,
    principal,
    creator: '高伟',
    createtime: `${day(-190)} 09:30:00`,
  })),
})

const report = defineType({
  marking: 'progress_write',
  name: '进度填报',
  api: '/project/progress/write',
  approval: true,
  title: 'task_name',
  form: [
    date('start_time', '实际开始时间', { required: true }),
    date('end_time', '实际结束时间'),
    number('duration', '实际施工天数'),
    date('filling_time', '填报日期', { required: true }),
    number('this_progress', '填报当前进度%'),
    remark(),
    files(),
  ],
  refers: { proress_son_id: 'progress_son' },
  derived: {
    task_name: ({ proress_son_id }, call) => call.find('progress_son', proress_son_id)?.task_name ?? '',
    build_days: ({ duration }) => duration,
    /** What was reported of the task before. */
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
  seeds: [
    ['基础施工', 178, 122, 100, 99],
    ['主体结构', 118, 60, 45, 99],
    ['主体结构', 59, 2, 74, 1],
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
