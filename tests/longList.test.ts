import { expect, test } from 'vitest'
import { signIn } from './app'

test('a long list shows every record, and comes back where it was left', async () => {
  const phone = await signIn('staff')
  const { page } = phone
  const total = 400
  await page.route('**/list', route => {
    const list = Array.from({ length: total }, (_, place) => ({ id: place + 1, title: `第 ${place + 1} 笔` }))
    return route.fulfill({ json: { code: 200, msg: '', data: { list, total } } })
  })
  await phone.open('workFinance/pages/everydayPay/index')
  await phone.sees('第 1 笔')

  for (const title of ['第 400 笔', '第 1 笔', '第 203 笔']) {
    for (let tries = 0; tries < 20 && !(await page.getByText(title, { exact: true }).count()); tries++)
      await page.evaluate(
        place => {
          const scroller = document.querySelector('main') as HTMLElement
          scroller.scrollTop = scroller.scrollHeight * place
          return new Promise(requestAnimationFrame)
        },
        (Number(title.match(/\d+/)) - 1) / total,
      )
    await page.getByText(title, { exact: true }).scrollIntoViewIfNeeded()
  }
  expect(await page.locator('[data-card]').count()).toBeLessThan(100)

  const card = page.locator('[data-card]', { hasText: '第 203 笔' })
  const { y } = (await card.boundingBox()) ?? {}
  await card.tap()
  await phone.sees('日常付款详情')
  await phone.tap('返回')
  await card.waitFor()
  expect((await card.boundingBox())?.y).toBe(y)
})
