// @vitest-environment node
import { expect, test } from 'vitest'
import { type Data, day } from '../define'
import { startTrial } from '../server.trial'

const trial = await startTrial({ seeds: ['certificate_apply', 'custom_certificate_account', 'tender_open'] })
const staff = await trial.as('staff')
const tenderer = await trial.as('13800010011')
const list = async (path: string, filter = {}): Promise<Data[]> =>
  (await staff(`${path}/list`, { page_size: 100, search_field: filter, ...filter })).data.list
const find = async (path: string, field: string, value: string): Promise<Data> =>
  (await list(path)).find(record => record[field] === value) ?? expect.fail(`${value} is missing`)

const types = await list('/basics/certificate_type')
const typeOf = (name: string) => String(types.find(type => type.name === name)?.id)

const match = async (wanted: readonly (readonly [type: string, specialty?: string])[], more = {}) => {
  const filter_list = wanted.map(([type, specialty = '']) => ({ type_id: type && typeOf(type), specialty }))
  const conditions = {
    filter_type: 0,
    on_job_status: 0,
    use_status: '',
    education: 0,
    is_social_security: '',
  }
  const { data } = await tenderer('/licensecert/cert/inquire/list/app', {
    filter_list,
    ...conditions,
    ...more,
  })
  return data.map(({ username, type_name }: Data) => `${username} ${type_name}`)
}
const all = { filter_type: 1 }

test.each([
  [[['一级建造师']], {}, ['高伟 一级建造师', '梁晨 一级建造师', '欧阳振华 一级建造师']],
  [[['一级建造师', '建筑工程']], {}, ['高伟 一级建造师', '梁晨 一级建造师']],
  [[['三类人员证']], {}, ['冯刚 C证', '高伟 B证']],
  [[['B证'], ['施工员', '土建']], {}, ['罗军 施工员', '高伟 B证']],
  [[['B证'], ['一级建造师']], all, ['高伟 一级建造师', '高伟 B证']],
  [[['B证'], ['一级建造师', '市政公用工程']], all, []],
  [[['B证'], ['一级建造师']], { ...all, use_status: 0 }, []],
  [[['B证'], ['']], { ...all, use_status: 0 }, ['高伟 B证']],
  [[['施工员']], { on_job_status: 2 }, []],
] as const)('matching %j with %j finds %j', async (wanted, more, found) => {
  expect(await match(wanted, more)).toEqual(found)
})

const projects = { 1: '/project/project', 2: '/tender/project' }
/** Applies for the use of a certificate from one day to another. */
async function apply(type: 1 | 2, project: string, number: string, from: number, to: number, is_lock = 0) {
  const certificate = await find('/licensecert/cert', 'number', number)
  const { id } = await find(projects[type], 'project_name', project)
  const use = {
    admin_cert_id: certificate.id,
    admin_id: certificate.admin_id,
    type_name: certificate.type_name,
  }
  return tenderer('/licensecert/apply/add', {
    ...{ type, project_id: id, approve_status: 1 },
    use_cert: [{ ...use, cert_station: 1, is_lock, start_use_time: day(from), may_end_time: day(to) }],
  })
}
const approve = async ({ data }: Data) => (await trial.approve('certificate_apply', data.id)).msg
const useOf = async (number: string) => (await find('/licensecert/cert', 'number', number)).use_status

test('a certificate is locked to one project at a time', async () => {
  const free = 'LY20260008'
  const first = await apply(1, '滨河路道路提升改造', free, 0, 90, 1)
  const second = await apply(1, '云溪区第二实验小学', free, 60, 120)
  expect(await useOf(free)).toBe(0)
  expect(await approve(first)).toBe('操作成功')
  expect(await useOf(free)).toBe(3)

  const taken = `董洁的质量员${day()}至${day(90)}已用于「滨河路道路提升改造」`
  expect(await approve(second)).toBe(taken)
  expect((await apply(2, '澄湖湿地公园二期', free, 90, 91)).msg).toBe(taken)
  expect((await apply(2, '澄湖湿地公园二期', free, 95, 94)).msg).toBe('预计结束时间不能早于开始使用时间')
  expect(await approve(await apply(1, '云溪区第二实验小学', free, 91, 120))).toBe('操作成功')
  expect(
    await approve(await apply(1, '临江新城三期安置房', free, 100, 120)),
    'without locks, uses can overlap',
  ).toBe('操作成功')
})

test('a finished project can’t be reopened while another one uses its certificate', async () => {
  const wanted = 'LY20260010'
  const finished = await find('/project/project', 'project_name', '临江科创中心机电安装')
  const turn = async (from: number, to: number) => {
    const change = { original_status: from, change_status: to, change_time: day() }
    return (await staff('/project/project/status', { project_id: finished.id, ...change })).msg
  }
  expect(await approve(await apply(1, finished.project_name, wanted, -30, 90))).toBe('操作成功')
  expect(await turn(0, 3)).toBe('操作成功')
  expect(await approve(await apply(1, '云溪区第二实验小学', wanted, 0, 90, 1))).toBe('操作成功')
  expect(await turn(3, 1)).toContain('已用于「云溪区第二实验小学」')
  const again = { ...finished, id: '', version: '', project_id: finished.id, project_status: 1 }
  const revision = { ...again, update_explain: '复工', approve_status: 1 }
  const { id } = (await staff('/project/project/update/add', revision)).data
  expect((await trial.approve('project_update', id)).msg).toContain('已用于「云溪区第二实验小学」')
  expect((await find('/project/project', 'id', finished.id)).project_status).toBe(3)
})

test('only approved certificates count as held', async () => {
  const [rejected, holder] = ['LY20260015', '董洁']
  const { approve_status, admin_id } = await find('/licensecert/cert', 'number', rejected)
  expect(approve_status).toBe(-1)
  const { cert_list } = (await staff(`/licensecert/cert/folder/${admin_id}`)).data
  expect(JSON.stringify(cert_list)).toContain(holder)
  expect(JSON.stringify(cert_list)).not.toContain(rejected)
  const held = (await list('/licensecert/cert')).filter(certificate => certificate.approve_status === 99)
  const { type_count } = (await staff('/licensecert/cert/chart', { firm_id: 1 })).data
  expect(type_count.reduce((sum: number, { count }: Data) => sum + count, 0)).toBe(held.length)
})

test('a certificate keeps its approved values until its renewal is approved', async () => {
  const renewed = await find('/licensecert/cert', 'number', 'LY20260012')
  const [{ end_time, status }] = renewed.specialty_list
  expect([end_time < day(), status]).toEqual([true, 1])
  const heldNow = async () => {
    const { cert_list } = (await staff(`/licensecert/cert/folder/${renewed.admin_id}`)).data
    return cert_list
      .flatMap((category: Data) => category.cert_list)
      .find(({ name }: Data) => name === renewed.type_name)?.cert_info[0]
  }
  const save = (held: Data, approve_status: 0 | 1) =>
    staff('/licensecert/cert/edit', {
      ...{ id: renewed.id, type_id: renewed.type_id, admin_id: renewed.admin_id, approve_status },
      specialty_list: [{ ...renewed.specialty_list[0], ...held }],
    })
  for (const [approve_status, shown] of [
    [0, {}],
    [1, { status: 0 }],
  ] as const) {
    expect(await save({ end_time: day(700), ...shown }, approve_status)).toMatchObject({ code: 200 })
    expect(await heldNow()).toMatchObject({ specialty_list: [{ end_time, status: 1 }] })
    expect(await match([['二级建造师', '市政公用工程']])).toEqual(['罗军 二级建造师'])
  }
  const manager = await trial.as('manager')
  const decide = { type: 'certificate_info', process_id: renewed.id, approve_status: 99 }
  expect(await manager('/system/process/approve', decide)).toMatchObject({ code: 200 })
  expect(await heldNow()).toMatchObject({ specialty_list: [{ end_time: day(700), status: 0 }] })
  await save({ end_time: day(700), status: 4 }, 0)
  expect((await find('/licensecert/cert', 'number', 'LY20260012')).specialty_list).toMatchObject([
    { status: 4 },
  ])
})

test('several tenders can share a certificate, and a lock ends when its tender is lost', async () => {
  const shared = 'LY20260009'
  expect(await approve(await apply(2, '澄湖湿地公园二期', shared, 0, 90))).toBe('操作成功')
  expect(await useOf(shared)).toBe(1)
  expect(await approve(await apply(2, '临江市人民医院住院楼扩建', shared, 0, 90, 1))).toBe('操作成功')
  expect(await useOf(shared)).toBe(4)
  expect((await apply(2, '云溪区职业学校实训楼', shared, 0, 90)).msg).toContain(
    '已用于「临江市人民医院住院楼扩建」',
  )

  const tender = await find('/tender/project', 'project_name', '临江市人民医院住院楼扩建')
  const lost = await find('/basics/tender_type', 'name', '未中标')
  await staff('/tender/project/type_change', { id: tender.id, new_type: lost.id })
  expect(await useOf(shared)).toBe(1)
  expect((await apply(2, '云溪区职业学校实训楼', shared, 0, 90)).msg).toBe('操作成功')
})

test('only users who manage certificate accounts can read the passwords, and not in lists', async () => {
  const manager = await trial.as('manager')
  const path = '/licensecert/cert_account'
  const [account] = (await manager(`${path}/list`, {})).data.list
  expect(account.password).toBe('')
  const password = async () => (await manager(`${path}/look/${account.id}`)).data.password
  expect(await password()).toBe('trial-only')

  expect((await manager(`${path}/pass`, { id: account.id, password: '' })).msg).toBe('请先输入密码')
  await manager(`${path}/pass`, { id: account.id, password: 'changed' })
  expect(await password()).toBe('changed')
  const { account_record } = (await manager(`${path}/look/${account.id}`)).data
  expect(account_record[0]).toMatchObject({ old_password: '******' })

  expect(await tenderer(`${path}/look/${account.id}`)).toMatchObject({ code: 0, data: null })
})
