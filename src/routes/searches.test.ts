import { afterEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { makeContext, type Page, refreshPages, topPage } from '@/platform/pages'
import { pageTable } from '@/utils/pageTable'
import { tiles } from '../../server/kinds'
import { startTrial } from '../../server/server.trial'
import { openRoute } from './openRoute.trial'

/* Search entries must have no effect until the user taps the search button. New pages are included automatically. */

// Every search field gets a value as soon as the search is opened.
const filled = vi.hoisted(() => ({
  default: {
    render: () => null,
    mounted(this: { $emit: (name: string, value: string) => void }) {
      this.$emit('update:modelValue', 'entered')
    },
  },
}))
vi.mock('@/forms/FieldControl.vue', () => filled)
vi.mock('@/forms/controls/SelectInput.vue', () => filled)

// Lists load their search fields when the browser is idle: don't wait for that.
vi.mock('@/platform/idle', async original => ({ ...(await original<object>()), idle: async () => {} }))

/** Runs the pull-to-refresh handler of the page that was opened last. */
const pull = vi.hoisted(() => vi.fn())
vi.mock('@/platform/context.trial', async original => {
  const { trialContext } = await original<typeof import('@/platform/context.trial')>()
  return { trialContext: (own: object) => trialContext({ ...own, onPullDown: pull.mockImplementation }) }
})

const trial = await startTrial()
const admin = await trial.as('admin')
/** Every page is opened with the id of this plan: the tree of its tasks has a search, too. */
const plan = (await admin('/project/progress/total/list', { page_size: 1 })).data.list[0]
const reach = globalThis.fetch
/** Rights for all buttons, so that the button that adds a record is shown. */
const rights = tiles.flatMap(({ buttons }) => buttons.map(name => ({ name })))
localStorage.setItem('buttonAuth', JSON.stringify(rights))

let close: (() => void) | undefined
afterEach(() => close?.())

const all = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)]

/** Refreshes the page in every way, adds a record, and opens each of its tabs. */
async function use() {
  refreshPages()
  await nextTick()
  pull()
  const before = topPage.value
  all('.move-boll').at(-1)?.click()
  if (topPage.value !== before) makeContext(topPage.value as Page).context.answer('update-form')
  for (const tab of all('[role=tab]').reverse()) {
    tab.click()
    await nextTick()
  }
}

test('entries in a search have no effect until the user searches', async () => {
  const narrowed = new Set<string>()
  let searches = 0
  // Forms and detail pages have no list.
  for (const route of pageTable.filter(route => !/\/(form|look)$/.test(route))) {
    let used = false
    pull.mockReset()
    close = await openRoute(route, { id: String(plan.id) }, admin.id, async (path, { method, body }) => {
      if (used && String(body).includes('entered')) narrowed.add(route)
      const headers = { Token: admin.token, 'Content-Type': 'application/json' }
      return (await reach(trial.url + path, { method, body, headers } as RequestInit)).text()
    })
    const button = all('button[type=button]').find(({ textContent }) => textContent.trim() === '筛选')
    if (button || all('.conditions').length) {
      searches++
      button?.click()
      await vi.dynamicImportSettled()
      used = true
      await use()
    }
    close?.()
  }
  expect([...narrowed]).toEqual([])
  expect(searches).toBeGreaterThan(150)
}, 300_000)
