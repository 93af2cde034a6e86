// @vitest-environment node
import { expect, test } from 'vitest'
import { type Data, day } from '../define'
import { startTrial } from '../server.trial'

const trial = await startTrial()
const admin = await trial.as('admin')
const first = async (path: string, search_field: object): Promise<Data> =>
  (await admin(`${path}/list`, { page: 1, page_size: 1, search_field })).data.list[0]

test('the progress of a task follows from its approved parts, and a finished task has an end', async () => {
  const plan = await first('/project/progress/total', { progress_name: '临江新城三期' })
  const task = async (name: string): Promise<Data> => {
    const tasks = (await admin('/project/progress/son/list', { progress_id: plan.id })).data as Data[]
    return tasks.flatMap(task => [task, ...(task.children ?? [])]).find(task => task.task_name === name) ?? {}
  }
  const [building, finished] = [await task('2#楼主体结构'), await task('桩基工程')]
  expect(building).toMatchObject({ progress: 40, act_end_time: '' })
  expect(finished).toMatchObject({ progress: 100, act_end_time: expect.stringMatching(/\d/) })

  const part = { progress_id: plan.id, pid: building.id, task_name: '标准层', principal: building.principal }
  const days = { start_time: building.start_time, end_time: building.end_time }
  const { data: added } = await admin('/project/progress/son/add', { ...part, ...days, approve_status: 1 })
  expect(await trial.approve('progress_son', added.id)).toMatchObject({ code: 200 })
  expect(await task('2#楼主体结构'), 'a new part doesn’t reduce the progress').toMatchObject({ progress: 40 })
  expect((await admin(`/project/progress/total/look/${plan.id}`)).data.progress).toBe(plan.progress)

  const { act_start_time: start_time, act_end_time } = finished
  const report = { proress_son_id: finished.id, start_time, filling_time: day(), this_progress: 100 }
  const { data } = await admin('/project/progress/write/add', { ...report, approve_status: 1 })
  expect(await trial.approve('progress_write', data.id)).toMatchObject({ code: 200 })
  expect(await task('桩基工程'), 'the known end stays').toMatchObject({ act_end_time })
})

test('a person can’t leave a site before arriving, or be there twice', async () => {
  const { id, scene_admin_id, project_id, scene_type_id } = await first('/project/scene_man', {})
  const man = { project_id, scene_type_id, enter_time: '2026-05-02' }
  const add = async (values: object) => (await admin('/project/scene_man/add', { ...man, ...values })).msg
  const newcomer = (await trial.as('staff')).id
  expect(await add({ scene_admin_list: [newcomer], exit_time: '2026-05-01' })).toBe(
    '退场时间不能早于进场时间',
  )
  expect(await add({ scene_admin_list: [newcomer, scene_admin_id] })).toMatch(/已在现场人员中$/)
  const role = { scene_type_id: Number(scene_type_id) + 1 }
  expect(await add({ ...role, scene_admin_list: [scene_admin_id] }), 'one person can have two roles').toBe(
    '操作成功',
  )
  expect(await add({ scene_admin_list: [newcomer] })).toBe('操作成功')
  const left = { ...man, id, scene_admin_id, scene_status: 0, exit_time: '2026-05-02' }
  expect(await admin('/project/scene_man/edit', left)).toMatchObject({ code: 200 })
  expect(await add({ scene_admin_list: [scene_admin_id] })).toBe('操作成功')
})

test('a project has one plan, even if two were in approval', async () => {
  const { id } = await first('/project/project', { project_name: '临江科创中心机电安装' })
  const plan = { project_id: id, compile_time: day(), plan_start_time: day(), plan_end_time: day(90) }
  const add = () => admin('/project/progress/total/add', { ...plan, approve_status: 1 })
  const [one, other] = [(await add()).data, (await add()).data]
  expect(await trial.approve('progress_total', one.id)).toMatchObject({ code: 200 })
  expect(await trial.approve('progress_total', other.id)).toMatchObject({
    code: 0,
    msg: '该项目已有「临江科创中心机电安装总进度计划」',
  })
  expect(await add()).toMatchObject({ code: 0 })
})

test('a rectification notice is issued once for each inspection', async () => {
  const inspection = await first('/project/safety/inspect', { inspect_name: '高处作业' })
  const { id: quality_safety_id, project_id, inspect_man, inspect_time: rectify_time } = inspection
  const people = { rectify_man: inspect_man, check_man: inspect_man }
  const notice = { quality_safety_id, project_id, rectify_name: '防护门整改', rectify_time, ...people }
  const issue = async (more: object = {}) =>
    (
      await admin('/project/safety/rectify/add', {
        ...notice,
        ...more,
        item: [{ inspect_name: '防护门缺失' }],
      })
    ).msg
  const other = await first('/project/project', { project_name: '临江科创中心机电安装' })
  expect(await issue({ project_id: other.id })).toBe('关联巡检不属于所选项目')
  expect([await issue(), await issue()]).toEqual(['操作成功', '该巡检已下发整改通知「防护门整改」'])
})

test('the date of a repair has to be valid, and is today by default', async () => {
  const notice = () => first('/project/quality/rectify', { approve_status: 99 })
  const { id, item } = await notice()
  const reply = async (fact_rectify_time?: string) => {
    const answer = { id, item: [{ id: item[0].id, rectify_status: 2 }], fact_rectify_time }
    return (await admin('/project/quality/rectify/reply', answer)).msg
  }
  expect(await reply('2026-02-31')).toBe('整改日期不是有效的日期')
  expect(await reply()).toBe('操作成功')
  expect((await notice()).item[0].rectify_time).toBe(day(0))
})
