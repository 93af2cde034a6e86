import { expect, test } from 'vitest'
import { signIn } from './app'

test('from the boards a figure leads to the payments that make it', async () => {
  const phone = await signIn('admin')
  const { page } = phone
  await phone.open('workFinance/pages/manageBoard/index')
  const place = () => page.locator('.months').evaluate(table => table.scrollLeft)
  await expect.poll(place).toBeGreaterThan(0)
  const before = await place()
  await phone.tap('查看', '钢材款')
  await phone.sees('项目付款详情')
  await phone.sees('2870000.00')
  await phone.tap('返回')
  await phone.tap('备用金')
  await phone.sees('待支付(1)')
  expect(await place(), 'The table has not jumped').toBe(before)

  await page.route('**/statis/board/*', route => route.fulfill({ json: { code: 500 } }), { times: 1 })
  await phone.open('workFinance/pages/projectBoard/index')
  await phone.tap('重试')
  const tile = page.locator('p', { hasText: '付款金额(元)' }).locator('b')
  await expect.poll(() => tile.textContent()).toMatch(/[1-9]/)
  const paid = Number(await tile.textContent())
  await phone.tap('流水明细')
  await phone.tap('查看', '质保金暂扣')
  await phone.sees('暂扣详情')
  await phone.sees('剩余暂扣金额(元)')
  await phone.tap('返回')

  await phone.tap('筛选')
  await phone.tap('请选择')
  await phone.tap('付款')
  await phone.tap('确认')
  await phone.tap('筛选')
  const amounts = page.locator('td:nth-child(3)')
  const listed = async () => (await amounts.allTextContents()).reduce((sum, text) => sum + Number(text), 0)
  await expect.poll(listed).toBe(paid)
})
