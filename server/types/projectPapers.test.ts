// @vitest-environment node
import { expect, test } from 'vitest'
import { type Data, day } from '../define'
import { startTrial } from '../server.trial'

const trial = await startTrial({
  seeds: [
    'insourcing_protocol',
    'project_visa',
    'construction_contract',
    'project_monitoring',
    'income_budget',
  ],
})
const admin = await trial.as('admin')
const first = async (path: string, search_field: object): Promise<Data> =>
  (await admin(`${path}/list`, { page: 1, page_size: 1, search_field })).data.list[0]

test('a protocol is signed once, after its approval, and its deductions are the sum of its lines', async () => {
  const api = '/project/insourcing/protocol'
  const { id, ...agreed } = await first(api, { signer_status: 0, approve_status: 99 })
  const sign = (id: number) =>
    admin(`${api}/signed`, { id, signer_status: 1, operator_man: admin.id, signer_time: '2026-05-02' })
  expect(await sign(id)).toMatchObject({ code: 200 })
  expect(await sign(id)).toMatchObject({ code: 0, msg: '该协议已签订' })

  const lines = ['100', '20.5', '0.25'].map(total_deduction => ({ cost_type: '管理费', total_deduction }))
  const draft = { ...agreed, id: '', signer_status: 1, deduct_money: '1', protocol_cost: lines }
  const { data } = await admin(`${api}/add`, draft)
  const kept = (await admin(`${api}/look/${data.id}`)).data
  expect(kept).toMatchObject({ deduct_money: '120.75', signer_status: 0 })
  expect(await sign(data.id)).toMatchObject({ code: 0, msg: '审批通过的协议才能签订' })
})

test('a visa changes a contract of its own project', async () => {
  const { id, ...visa } = await first('/project/visa', { visa_type: 2 })
  const other = await first('/project/construction/contract', { contract_name: '滨河路' })
  const change = { ...visa, construction_contract: other.id }
  expect(await admin('/project/visa/add', change)).toMatchObject({ code: 0, msg: '施工合同不属于所选项目' })
})

test('a project has one budget of each kind, even if two were in approval', async () => {
  const without = async (): Promise<Data[]> =>
    (await admin('/project/project/list', { search_field: { inc_budget_sign: '0' } })).data.list
  const [{ id: project_id } = {}] = await without()
  const isOffered = async () => (await without()).some(({ id }) => id === project_id)
  const budget = { project_id, budget_title: '收入预算', compile_time: day(), approve_status: 1 }
  const add = async (budget_money: string) => admin('/project/budget/income/add', { ...budget, budget_money })
  expect(await add('0')).toMatchObject({ code: 0, msg: '总金额必须大于0' })
  const draft = { ...budget, budget_money: '100', approve_status: 0 }
  expect(await admin('/project/budget/income/add', draft)).toMatchObject({ code: 200 })
  expect(await isOffered(), 'a draft is no budget yet').toBe(true)
  const open = [await add('100'), await add('100')]
  const answers: string[] = []
  for (const { data } of open)
    for (const name of ['manager', 'director']) {
      const decision = { type: 'income_budget', process_id: data.id, approve_status: 99 }
      answers.push((await (await trial.as(name))('/system/process/approve', decision)).msg)
    }
  expect(answers).toEqual(['操作成功', '操作成功', '操作成功', '该项目已有收入预算「收入预算」'])
  expect(await isOffered()).toBe(false)
})

test('the video of a camera needs an access token', async () => {
  const live = async (status: number) => {
    const { id } = await first('/wisdom/site/monitoring', { status })
    return admin('/wisdom/site/monitoring/live', { id })
  }
  const { data } = await live(1)
  const playlist = await (await fetch(data.data.url)).text()
  const [part = ''] = playlist.split('\n').filter(line => line && !line.startsWith('#'))
  expect((await fetch(new URL(part, data.data.url))).status).toBe(200)
  expect((await fetch(data.data.url.replace(data.access_token, 'guess'))).status).toBe(403)
  expect(await live(0)).toMatchObject({ code: 0, msg: '该监控已禁用' })
})
