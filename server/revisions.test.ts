// @vitest-environment node
import { expect, test } from 'vitest'
import type { Data } from './define'
import { startTrial } from './trial'

const trial = await startTrial({ seeds: ['project_update', 'tender_update'] })

test.each([
  ['/project/project', 'project_update', 'project_id', 'project_money'],
  ['/tender/project', 'tender_update', 'tender_id', 'contract_money'],
])('revisions of %s change only what they revise, once they are approved', async (api, type, of, money) => {
  const staff = await trial.as('staff')
  const { data } = await staff(`${api}/list`, { page: 1, page_size: 1, search_field: { approve_status: 99 } })
  const { id, btn, ...before } = data.list[0]
  const look = async (): Promise<Data> => (await staff(`${api}/look/${id}`)).data
  const revise = async (changes: Data) => {
    const values = { ...before, ...changes, [of]: id, update_explain: '补充协议', approve_status: 1 }
    return (await staff(`${api}/update/add`, values)).data.id
  }
  const revisions = [await revise({ [money]: '1234.50' }), await revise({ remark: '已核对' })]
  expect(await look()).toMatchObject({ [money]: before[money], remark: before.remark })

  for (const revision of revisions) expect(await trial.approve(type, revision)).toMatchObject({ code: 200 })
  const after = await look()
  expect(after).toMatchObject({ [money]: '1234.50', remark: '已核对', principal: before.principal })
  expect(after.update_list.slice(0, 2).map((revision: Data) => revision.id)).toEqual(revisions.toReversed())
})
