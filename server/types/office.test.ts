// @vitest-environment node
import { expect, test } from 'vitest'
import type { Data } from '../define'
import { startTrial } from '../server.trial'

const trial = await startTrial({ seeds: ['seal_apply', 'admin_sign', 'talents_recruit'] })
const admin = await trial.as('admin')
const staff = await trial.as('staff')
const builder = await trial.as('13800010013')
const keeper = await trial.as('13800010008')

const found = async (call: typeof admin, path: string, body: object = {}): Promise<Data[]> =>
  (await call(path, body)).data.list

test('personal data in the archive can only be read by the person and by users who manage the archive', async () => {
  const own = { id_number: expect.stringMatching(/^3205/), bank_account: expect.stringMatching(/^6217/) }
  const hidden = { id_number: '', bank_account: '', urgent_phone: '', attachment_list: [] }
  const people = await found(builder, '/admin/user/list')
  expect(people.length).toBeGreaterThan(2)
  for (const person of people)
    expect(person, person.username).toMatchObject(person.id === builder.id ? own : hidden)
  expect((await builder(`/admin/user/look/${staff.id}`)).data).toMatchObject(hidden)
  expect((await keeper(`/admin/user/look/${staff.id}`)).data).toMatchObject(own)
  // A search doesn't reveal them either.
  expect(await found(builder, '/admin/user/list', { id_number: '3205' })).toHaveLength(1)

  expect(await builder('/admin/sign/list', {})).toMatchObject({ code: 0 })
})

test('a person has one labour contract, which is renewed', async () => {
  const list = (is_contract: number) => found(keeper, '/admin/sign/list', { is_contract, username: '郑雅文' })
  const [person] = await list(0)
  const contract = { admin_id: person?.id, type: 1, start_time: '2026-03-01', end_time: '2029-02-28' }
  expect(await keeper('/admin/sign/add', { ...contract, admin_id: '' })).toMatchObject({ code: 0 })
  expect(await keeper('/admin/sign/add', { ...contract, end_time: '2026-02-28' })).toMatchObject({ code: 0 })
  expect(await keeper('/admin/sign/add', contract)).toMatchObject({ code: 200 })
  expect(await keeper('/admin/sign/add', contract)).toMatchObject({ msg: '该员工已签订合同，请续签' })
  expect(await list(0)).toEqual([])

  const [signed] = await list(1)
  const id = signed?.contract_id
  const renewed = { id, admin_id: staff.id, start_time: '2029-03-01', end_time: '2032-02-28' }
  expect(await keeper('/admin/sign/edit', renewed)).toMatchObject({ code: 200 })
  expect((await keeper(`/admin/sign/look/${id}`)).data).toMatchObject({
    username: '郑雅文',
    end_time: '2032-02-28',
    record_list: [{ end_time: '2029-02-28', creator_name: '吴敏' }],
  })
})

test('an approved document is sealed once and returned once', async () => {
  const application = async (matter: string) => {
    const [{ id } = {}] = await found(admin, '/oawork/seal_apply/list', { search_field: { matter } })
    return (await admin(`/oawork/seal_apply/look/${id}`)).data
  }
  const seal = ({ id, seal_file_item }: Data, more: Data) =>
    admin('/oawork/seal_apply/verify_seal', {
      id,
      seal_file_list: seal_file_item.map((file: Data) => ({ ...file, is_return: 1, ...more })),
    })
  const today = { sealer_time: '2026-03-02' }
  const approved = await application('钢材采购合同盖章')
  expect(await seal(await application('营业执照复印件盖章'), today)).toMatchObject({
    msg: '审批通过后才能登记盖章',
  })
  expect(await seal(approved, { sealer_time: '' })).toMatchObject({ msg: '请选择“钢材采购合同”的盖章日期' })
  expect(await seal(approved, { ...today, id: 0 })).toMatchObject({ code: 0 })
  expect(await seal(approved, today)).toMatchObject({ code: 200 })
  expect(await seal(approved, today)).toMatchObject({ msg: '该申请已登记盖章，不能重复登记' })

  const lent = (datum_name: string) =>
    found(admin, '/oawork/seal_lend/list', { search_field: { datum_name } })
  const giveBack = async (name: string) =>
    admin('/oawork/seal_lend/give_back', { ids: (await lent(name))[0]?.id })
  expect(await lent('钢材采购合同')).toMatchObject([{ recipient_name: '李晓峰', creator_name: '周明远' }])
  expect(await giveBack('钢材采购合同')).toMatchObject({ code: 200 })
  expect(await giveBack('钢材采购合同')).toMatchObject({ code: 0 })
  expect(await giveBack('主体结构验收记录')).toMatchObject({ msg: '“主体结构验收记录”无需返还' })
})

test('an application can only ask for active seals, and can’t register the sealing itself', async () => {
  const [seal] = await found(admin, '/oawork/seal/list', { search_field: { seal_name: '市政公司公章' } })
  const file = {
    datum_name: '投标函',
    seal_id: seal?.id,
    need_num: 1,
    sealer_time: '2026-03-02',
    is_return: 1,
  }
  const apply = (seal_file_item: Data[], approve_status = 1) =>
    staff('/oawork/seal_apply/add', {
      matter: '投标',
      type: 1,
      use_time: '2026-03-02',
      seal_file_item,
      approve_status,
    })
  expect(await apply([{ ...file, need_num: 0 }])).toMatchObject({ msg: '“投标函”的盖章份数必须大于0' })
  const { id } = (await apply([file], 0)).data
  const [stored] = (await staff(`/oawork/seal_apply/look/${id}`)).data.seal_file_item
  expect(stored).toMatchObject({ datum_name: '投标函' })
  expect(stored).not.toHaveProperty('sealer_time')

  expect(await admin('/oawork/seal/edit', { ...seal, seal_status: 0 })).toMatchObject({ code: 200 })
  expect(await apply([file])).toMatchObject({ msg: '市政公司公章已禁用' })
})

test('the state of a recruitment can be changed after its approval', async () => {
  const requests = await found(admin, '/oawork/recruit/list', { search_field: {} })
  const change = (approved: number, status: unknown) => {
    const id = requests.find(({ approve_status }) => approve_status === approved)?.id
    return admin('/oawork/recruit/status', { id, status })
  }
  expect(await change(1, 2)).toMatchObject({ msg: '审批通过后才能变更招聘状态' })
  expect(await change(99, 7)).toMatchObject({ code: 0 })
  expect(await change(99, 2)).toMatchObject({ code: 200 })
  const done = { search_field: { recruit_status: 2 } }
  expect(await found(admin, '/oawork/recruit/list', done)).toHaveLength(1)
})
