// @vitest-environment node
import { expect, test } from 'vitest'
import type { Data } from './define'
import { startTrial } from './server.trial'
import { day } from './values'

const trial = await startTrial()
const staff = await trial.as('staff')
const manager = await trial.as('manager')

/** Users of two subsidiaries. */
const [municipal, interior] = [await trial.as('13800010020'), await trial.as('13800010023')]

const projects = [
  {
    project_name: '试A1号楼',
    property: 0,
    project_status: '1',
    by: staff,
    project_money: '100.00',
    principal: staff.id,
  },
  {
    project_name: '试B2号楼',
    property: '1',
    project_status: 3,
    by: municipal,
    project_money: '1000',
    principal: manager.id,
  },
  {
    project_name: '试C',
    property: 1,
    project_status: 0,
    by: interior,
    project_money: '',
    principal: `${staff.id},${manager.id}`,
  },
]
for (const { by, ...project } of projects)
  await by('/project/project/add', { ...project, id: '', approve_status: 0 })

/** The letters of the projects that a search finds, newest first. */
async function found(search_field: object, beside: object = {}) {
  const body = { page: 1, page_size: 10, search_field: { project_name: '试', ...search_field }, ...beside }
  const { data } = await staff('/project/project/list', body)
  return data.list.map((project: Data) => project.project_name[1]).join('')
}

test.each<[string, () => object, string]>([
  ['a part of a text', () => ({ project_name: 'b2' }), 'B'],
  ['a digit in a text', () => ({ project_name: '1' }), 'A'],
  ['a code as number or text', () => ({ property: '1' }), 'CB'],
  ['the code 0', () => ({ project_status: 0 }), 'C'],
  ['several codes', () => ({ project_status: '1,3' }), 'BA'],
  ['a checkbox list', () => ({ project_status: [0, 1] }), 'CA'],
  ['one of several people', () => ({ principal: staff.id }), 'CA'],
  ['an amount, however it is written', () => ({ project_money: '100' }), 'A'],
  ['a company with those below it', () => ({ firm_id: 1 }), 'CBA'],
  ['a company without any below it', () => ({ firm_id: '2' }), 'B'],
  ['the id 0', () => ({ firm_id: 0 }), 'CBA'],
  ['a name that belongs to an id', () => ({ principal_name: '王建国' }), 'CB'],
  ['the draft state', () => ({ approve_status: 0 }), 'CBA'],
  ['another state', () => ({ approve_status: 99 }), ''],
  [
    'a range from today',
    () => ({ createtime_start: `${day()} 00:00:00`, createtime_end: `${day()} 23:59:59` }),
    'CBA',
  ],
  ['a range from tomorrow', () => ({ start_time: `${day(1)} 00:00:00` }), ''],
  ['a range of days, where records have a field of that name', () => ({ start_time: day() }), 'CBA'],
  ['the end of a range', () => ({ end_time: day(-1) }), ''],
  ['a range in one text', () => ({ createtime: `${day(-9)},${day(-1)}` }), ''],
  ['empty keys', () => ({ project_type: '', location: null, principal: [], no_such_field: '' }), 'CBA'],
  ['a piece of SQL', () => ({ project_name: "试' OR '1'='1" }), ''],
  ['an object as a value', () => ({ project_name: { $ne: 1 } }), ''],
  ['keys that every object has', () => JSON.parse('{"__proto__":"x","constructor":"y"}'), 'CBA'],
])('a search for %s', async (_, search, letters) => {
  expect(await found(search())).toBe(letters)
})

test.each(['no_such_field', 'no_such_start'])('a search for the unknown field %s is refused', async key => {
  const { code, msg } = await staff('/project/project/list', { search_field: { [key]: day() } })
  expect([code, msg]).toEqual([0, `查询条件无效：${key}`])
})

test('a report that has no rows yet can be searched', async () => {
  const search = { team_id: 1, register_start_time: day(), reasons: '钢筋' }
  const { code, data } = await staff('/labourservice/team/statis/register', search)
  expect([code, data.total]).toEqual([200, 0])
})

test.each([
  ['a filter next to an empty search field', { project_status: '1' }, 'A'],
  ['the oldest first', { sort: 'asc' }, 'ABC'],
  ['another sort field', { sort: 'desc', sort_field: 'project_money' }, 'BAC'],
  ['an unknown sort field', { sort: 'desc', sort_field: 'x; DROP TABLE records' }, 'CBA'],
  ['the second page', { page: 2, page_size: 2 }, 'A'],
  ['an invalid page', { page: -3, page_size: 'all' }, 'CBA'],
])('a list with %s', async (_, beside, letters) => {
  expect(await found({ project_status: '' }, beside)).toBe(letters)
})

test('records that need no approval are found as approved', async () => {
  const body = { page: 1, page_size: 50, type_id: 3, search_field: { approve_status: 99 } }
  const { data } = await staff('/basics/btype/list', body)
  expect(data.total).toBeGreaterThan(0)
  expect(data.list.every((partner: Data) => partner.approve_status === -99)).toBe(true)
})

test('a dictionary is listed flat, or as a tree whose leaves have no children', async () => {
  const path = '/basics/pro_exp_subject_type/list'
  const flat = (await staff(path, { page: 1, page_size: 10000, status: 1 })).data
  const tree = (await staff(path, { page: 1, page_size: 9999, structure: 0, status: '', firm_id: 0 })).data
  expect(flat.total).toBeGreaterThan(tree.total)
  expect(tree.list[0].children[0]).not.toHaveProperty('children')
})

test('a part of a phone number finds the team on its project', async () => {
  const body = { search_field: { project_name: '临江新城三期' } }
  const [project] = (await staff('/project/project/list', body)).data.list
  const teams = async (team_phone: string) =>
    (await staff('/labourservice/project_team/item', { project_id: project.id, team_phone })).data.list.map(
      (team: Data) => team.supplier_name,
    )
  expect(await teams('13700')).toHaveLength(2)
  expect(await teams('0003')).toEqual(['众匠建筑劳务有限公司'])
})
