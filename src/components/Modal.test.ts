import { expect, test } from 'vitest'
import { createApp, h, nextTick, ref } from 'vue'
import Modal from './Modal.vue'

test('the dialog closes before it emits `confirm`, so that the page can open it again', async () => {
  const shown = ref(true)
  const confirms: boolean[] = []
  createApp(() =>
    h(Modal, {
      modelValue: shown.value,
      'onUpdate:modelValue': open => {
        shown.value = open
      },
      onConfirm: () => {
        confirms.push(shown.value)
        shown.value = true
      },
    }),
  ).mount(document.createElement('div'))
  await nextTick()
  const button = (text: string) =>
    [...document.querySelectorAll('button')].find(({ textContent }) => textContent === text)

  button('确认')?.click()
  expect(confirms).toEqual([false])
  expect(shown.value).toBe(true)

  button('取消')?.click()
  expect(shown.value).toBe(false)
  expect(confirms).toHaveLength(1)
})
