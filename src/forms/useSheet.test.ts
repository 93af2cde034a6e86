import { expect, test } from 'vitest'
import { useSheet } from './useSheet'

test('a late answer opens nothing over the sheet in which somebody writes', async () => {
  const sheet = useSheet<{ id: number }>(async () => ({ default: {} }))
  await sheet.open({ id: 1 })
  await sheet.open({ id: 2 })
  expect(sheet).toMatchObject({ about: { id: 1 }, opening: 1 })
  sheet.shown = false
  await sheet.open({ id: 2 })
  expect(sheet).toMatchObject({ about: { id: 2 }, opening: 2 })
})
