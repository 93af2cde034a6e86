import { expect, test } from 'vitest'
import { signIn } from './app'

test('a long list shows every record, and keeps its position while a record is open', async () => {
  const phone = await signIn('staff')
  const { page } = phone
  const total = 400
  await page.route('**/list', route => {
    const list = Array.from({ length: total }, (_, place) => ({ id: place + 1, title: `第 ${place + 1} 笔` }))
    return route.fulfill({ json: { code: 200, msg: '', data: { list, total } } })
  })
  await phone.open('workFinance/pages/everydayPay/index')
  await phone.sees('第 1 笔')

  // Rendering more rows moves the others, so a distant row can take several scrolls.
  for (const number of [400, 1, 203])
    await expect
      .poll(async () => {
        await page.evaluate(
          place => {
            const scroller = document.querySelector('main') as HTMLElement
            scroller.scrollTop = scroller.scrollHeight * place
            return new Promise(requestAnimationFrame)
          },
          (number - 1) / total,
        )
        const row = page.getByText(`第 ${number} 笔`, { exact: true })
        return row.scrollIntoViewIfNeeded({ timeout: 500 }).then(() => row.isVisible())
      })
      .toBe(true)
  expect(await page.locator('[data-card]').count()).toBeLessThan(100)

  const card = page.locator('[data-card]', { hasText: '第 203 笔' })
  const { y } = (await card.boundingBox()) ?? {}
  await card.tap()
  await phone.sees('日常付款详情')
  await phone.tap('返回')
  await card.waitFor()
  expect((await card.boundingBox())?.y).toBe(y)
})
