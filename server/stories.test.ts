// @vitest-environment node
import { expect, test } from 'vitest'
import type { Data } from './define'
import { kinds } from './kinds'
import { startTrial } from './trial'

const trial = await startTrial()
const admin = await trial.as('admin')

test('nothing in the first company refers to what came later', async () => {
  const all = new Map<string, Data>()
  const stories = [...kinds.values()].filter(kind => kind.api.length && !kind.shared)
  for (const { api, marking } of stories) {
    const { list = [] } = (await admin(`${api[0]}/list`, { search_field: {} })).data ?? {}
    for (const record of list) all.set(String(record.id), { ...record, marking })
  }
  const late = [...all.values()].flatMap(record =>
    (kinds.get(record.marking)?.references ?? []).flatMap(({ field, to }) => {
      const other = all.get(String(record[field]))
      const isLater = other?.marking === to && other.createtime > record.createtime
      return isLater ? `${record.marking} of ${record.createtime}: ${field} of ${other.createtime}` : []
    }),
  )
  expect(late).toEqual([])
})
