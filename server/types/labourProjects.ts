import {
  type Call,
  type Data,
  date,
  day,
  defineType,
  fieldsOf,
  files,
  fixed,
  input,
  ofProject,
  only,
  pick,
  remark,
} from '../define'
import { ofWorker, withWages } from '../wages'

/* Which teams and workers are on a project. */

const stay = [date('start_time', '进场日期'), date('end_time', '退场日期')]
const project = fieldsOf('project_list', 'project_id')
const distinct = (item: readonly Data[], field: string) =>
  new Set(item.map(line => line[field]).filter(Boolean)).size

/** The lines of a project, the latest for each team or worker. */
const linesOn = (marking: string, field: string, call: Call) =>
  new Map(
    call
      .all(marking, { project_id: call.body.project_id ?? '' })
      .flatMap(({ item }) => item)
      .map((line: Data) => [Number(line[field]), line] as const),
  )

const teams = defineType({
  marking: 'labour_project_team',
  name: '项目班组',
  api: '/labourservice/project_team',
  title: 'project_name',
  form: [ofProject, remark(), files()],
  search: ['project_id', input('team_name', '关联班组'), 'firm_id', 'time'],
  lines: {
    item: [
      pick('team_id', '关联班组', 'labour_team'),
      pick('principal', '班组负责人', 'admin_user'),
      ...stay,
    ],
  },
  derived: {
    item: ({ item }, call) =>
      item.map((line: Data) => ({
        ...only(call.find('labour_team', line.team_id) ?? {}, ['supplier_name', 'team_phone']),
        ...line,
      })),
    team_count: ({ item }) => item.length,
    team_name: ({ item }) => item.map((line: Data) => line.team_name).join('、'),
  },
  reads: {
    item: call =>
      call.page(
        [...linesOn('labour_project_team', 'team_id', call)].flatMap(([id, line]) => {
          const team = call.find('labour_team', id)
          if (!team) return []
          const { supplier, supplier_name } = team
          const man_item = team.item.map((man: Data) => ({ ...man, roster_id: man.man_id }))
          return { ...line, supplier, supplier_name, project_id: call.body.project_id, man_item }
        }),
      ),
  },
  seeds: [
    ['临江新城三期安置房', 50, ['众匠砌筑抹灰班组（临江新城三期安置房项目）', '钢筋一班']],
    ['云溪区第二实验小学', 42, ['木工二班']],
  ].map(([project_id, days, teams]) => ({
    project_id,
    item: [teams].flat().map(team_id => ({
      team_id,
      principal: team_id === '木工二班' ? '梁晨' : '高伟',
      start_time: day(-Number(days)),
      end_time: '',
    })),
    createtime: `${day(-Number(days))} 08:40:00`,
  })),
})

const roster = defineType({
  marking: 'labour_project_roster',
  name: '项目花名册',
  api: '/labourservice/project_roster',
  title: 'project_name',
  form: [ofProject, fixed('project_number', '项目编号'), remark('remark', '工作内容'), files()],
  search: ['project_id', 'firm_id', 'time'],
  lines: { item: [pick('roster_id', '工人', 'labour_roster'), ...stay] },
  names: { roster_id: 'worker_name' },
  derived: {
    item: ({ item }, call) => item.map((line: Data) => ({ ...ofWorker(line, call), ...line })),
    project_number: project('project_number'),
    project_type_name: project('project_type_name'),
    project_status: project('project_status'),
    principal_name: project('principal_name'),
    roster_count: ({ item }) => item.length,
    team_count: ({ item }) => distinct(item, 'team_name'),
    type_count: ({ item }) => distinct(item, 'type_name'),
  },
  reads: {
    /** Includes workers who have left, as their last days may still have to be registered. */
    item: call => {
      const { project_id, status, ...request } = call.body
      const lines = linesOn('labour_project_roster', 'roster_id', call)
      const workers = call.all('labour_roster').filter(({ id }) => lines.has(id))
      const page = call.page(workers, request, call.kinds.get('labour_roster'))
      // Add what they have earned and been paid on this project, as it limits what can be requested.
      const list = page.list.map((worker: Data) => {
        const found = withWages({ ...worker, roster_id: worker.id }, { project_id }, call)
        return { ...found, total_money: found.paid_money }
      })
      return { ...page, list }
    },
  },
  seeds: [
    [
      '临江新城三期安置房',
      49,
      '钢筋绑扎、砌体砌筑',
      ['张铁柱', '李大勇', '王秀兰', '陈家旺', '杨满仓', '周小妹'],
    ],
    ['云溪区第二实验小学', 41, '教学楼模板安装', ['赵永刚', '刘建设', '吴根生']],
  ].map(([project_id, days, remark, workers]) => ({
    project_id,
    remark,
    item: [workers].flat().map(roster_id => ({ roster_id, start_time: day(-Number(days)), end_time: '' })),
    createtime: `${day(-Number(days))} 09:05:00`,
  })),
})

export default [teams, roster]
