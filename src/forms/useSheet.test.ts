import { expect, test } from 'vitest'
import { type Page, stack } from '@/platform/pages'
import { useSheet } from './useSheet'

test('a second call does not replace the content of an open sheet', async () => {
  const sheet = useSheet<{ id: number }>(async () => ({ default: {} }))
  await sheet.open({ id: 1 })
  await sheet.open({ id: 2 })
  expect(sheet).toMatchObject({ about: { id: 1 }, opening: 1 })
  sheet.shown = false
  await sheet.open({ id: 2 })
  expect(sheet).toMatchObject({ about: { id: 2 }, opening: 2 })
})

test('a late answer opens a sheet only for the last tap, and not after the user has gone on', async () => {
  const load = async () => ({ default: {} })
  const [sheet, other] = [useSheet<{ id: number }>(load), useSheet(load)]
  const late = async (id: number) => {
    await new Promise(done => setTimeout(done))
    return { id }
  }
  await Promise.all([sheet.open(late(1)), sheet.open({ id: 2 })])
  expect(sheet).toMatchObject({ about: { id: 2 }, opening: 1 })
  sheet.shown = false
  await Promise.all([sheet.open(late(3)), other.open()])
  expect([sheet.shown, other.shown]).toEqual([false, true])
  document.body.innerHTML = '<p></p><button></button><input>'
  for (const [id, selector, type, opens] of [
    [4, 'p', 'click', true],
    [5, 'button', 'click', false],
    [6, 'input', 'input', false],
  ] as const) {
    const opening = sheet.open(late(id))
    document.querySelector(selector)?.dispatchEvent(new Event(type, { bubbles: true }))
    await opening
    expect(sheet.shown).toBe(opens)
    sheet.shown = false
  }
  const opening = sheet.open(late(7))
  stack.push({} as Page)
  await opening
  expect(sheet.shown).toBe(false)
})
