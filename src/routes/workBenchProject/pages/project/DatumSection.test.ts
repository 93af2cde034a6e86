import { expect, test, vi } from 'vitest'
import { createApp, h, nextTick, ref } from 'vue'
import { askBeforeLeaving } from '@/forms/saving'
import type { Datum } from '../../../project/datum'
import DatumSection from './DatumSection.vue'

vi.mock(import('@/forms/saving'), async original => ({ ...(await original()), askBeforeLeaving: vi.fn() }))

const filed = (...ids: number[]) => ids.map(id => ({ attachment_id: id, funds_type: 7 }))

test('removed files don’t reappear when the project is reloaded, whoever removed them', async () => {
  const stored = ref(filed(1, 2, 3))
  const datum = ref<unknown>()
  const host = document.createElement('div')
  createApp(() =>
    h(DatumSection, {
      stored: stored.value as Datum[],
      'onUpdate:modelValue': files => {
        datum.value = files
      },
    }),
  ).mount(host)
  const isChanged = () => vi.mocked(askBeforeLeaving).mock.lastCall?.[0]()
  expect(isChanged()).toBe(false)
  host.querySelector<HTMLElement>('[aria-label=删除]')?.click()
  await nextTick()
  expect(datum.value).toEqual(filed(2, 3))
  expect(isChanged()).toBe(true)

  stored.value = filed(4, 1, 2)
  await nextTick()
  expect(datum.value).toEqual(filed(4, 2))
})
