import { expect, it } from 'vitest'
import type { Id } from '@/records/record'
import { addWorkers } from './workers'

it('adds a worker only once, even if the roster of a project has its own ids', () => {
  const [ofProject] = addWorkers(({ id }) => ({ roster_id: id }))
  const picked = (worker: { id: Id; roster_id?: Id }) =>
    ofProject.row(worker as Parameters<typeof ofProject.row>[0], { item: [{ roster_id: 5 }] })
  expect(picked({ id: 77, roster_id: '5' })).toEqual([])
  expect(picked({ id: 77, roster_id: 6 })).toEqual({ roster_id: 77 })
  expect(picked({ id: 6 })).toEqual({ roster_id: 6 })
})
