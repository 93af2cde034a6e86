import {
  type Call,
  type Data,
  date,
  day,
  defineCalls,
  defineType,
  linesOf,
  pick,
  radio,
  refuse,
  remark,
} from '../define'

/* The data bank of a project: its files by type, and reminders to upload some. */

/** The project. Refused if the user can't see it: its files are open to everyone who can. */
export const projectOf = (call: Call, id: unknown) =>
  call.shown('project_list').find(project => String(project.id) === String(id)) ??
  refuse('项目不存在或已删除')

interface Datum {
  id: number
  attachment_id: unknown
  funds_type: unknown
  creator?: number
}
const stored = (call: Call, project: Data): Datum[] => JSON.parse(call.row(project).data).datum_list ?? []

/**
 * Puts new files first. A request with new files also lists the known ones, but those stay unchanged: another user may
 * have changed them meanwhile. A request without new files changes the types of the listed ones.
 */
function update(call: Call) {
  if (call.body.removed) return remove(call)
  const project = projectOf(call, call.body.project_id)
  const before = stored(call, project)
  const named: Partial<Datum>[] = linesOf(call.body.datum_list)
  const known = new Map(before.map(datum => [String(datum.attachment_id), datum]))
  const gone = new Set(project.removed_datum)
  const added = named
    .filter(({ attachment_id }) => !known.has(String(attachment_id)) && !gone.has(String(attachment_id)))
    .map(({ attachment_id, funds_type }) => ({
      id: call.database.nextId(),
      attachment_id,
      funds_type,
      creator: call.session.user,
    }))
  if (added.length) return void call.change(project, { datum_list: [...added, ...before] })
  if (named.some(({ attachment_id }) => !known.has(String(attachment_id)))) refuse('文件已被删除')
  const types = new Map(named.map(({ attachment_id, funds_type }) => [String(attachment_id), funds_type]))
  const filed = before.map(datum => ({
    ...datum,
    funds_type: types.get(String(datum.attachment_id)) ?? datum.funds_type,
  }))
  call.change(project, { datum_list: filed })
}

function remove(call: Call) {
  const project = projectOf(call, call.body.project_id)
  const removed = String(call.body.removed)
  const rest = stored(call, project).filter(({ attachment_id }) => String(attachment_id) !== removed)
  // Remember the file, so that a change by a user who still sees it doesn't add it again.
  call.change(project, { datum_list: rest, removed_datum: [...project.removed_datum, removed] })
  call.message = '删除成功'
}

function list(call: Call) {
  const project = projectOf(call, call.id)
  return project.datum_list.map((datum: Data) => ({
    ...datum,
    creator_name: call.names('admin_user', datum.creator ?? project.creator),
  }))
}

function count(call: Call) {
  const { datum_list } = projectOf(call, call.id)
  return call.all('project_file_type', { status: 1 }).map(({ id, name }) => {
    const sum = datum_list.filter((datum: Data) => String(datum.funds_type) === String(id)).length
    return { id, name, sum, is_has: Number(sum > 0) }
  })
}

const calls = defineCalls({
  '/project/datum/list': ['', list],
  '/project/datum/statis': ['', count],
  '/project/datum/update': ['', update],
})

const reminder = defineType({
  marking: 'datum_remind',
  name: '资料上传提醒',
  api: '/project/datum/remind',
  // Like the files, reminders need no separate right.
  right: '',
  title: 'funds_type_name',
  form: [
    pick('funds_type', '资料类型', 'project_file_type'),
    date('remind_time', '提醒日期', { required: true }),
    radio('status', '提醒状态', ['未上传', '未办不提醒', '已上传'], { value: 0 }),
    pick('remind_man', '通知人', 'admin_user'),
    remark(),
  ],
  refers: { project_id: 'project_list' },
  beforeSave: (reminder, call) => {
    projectOf(call, reminder.project_id)
    if (!reminder.remind_time) refuse('请选择提醒日期')
  },
  seeds: [
    ['临江新城三期安置房', '验收资料', '宋佳怡', '主体验收资料须在验收前上传', 9],
    ['临江新城三期安置房', '会议纪要', '罗军', '', 2],
    ['云溪区第二实验小学', '技术交底', '梁晨', '', 5],
  ].map(([project_id, funds_type, remind_man, remark, days]) => ({
    project_id,
    funds_type,
    remind_man,
    remark,
    remind_time: day(Number(days)),
  })),
})

export default [calls, reminder]
