import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { buffer } from 'node:stream/consumers'
import { expect, onTestFinished, test } from 'vitest'
import { type Dialect, translate, understand } from '../server/dialect.trial'
import { kinds } from '../server/kinds'
import { approve, appUrl, signIn, storedByAll } from './app'

/** A proxy to the business server that writes the same data in another dialect. */
async function serverOfOthers(dialect: Dialect) {
  const server = createServer(async (request, response) => {
    const { method = '', headers, url = '' } = request
    const { token = '', 'content-type': type = '' } = headers
    const sent = understand((await buffer(request)).toString('latin1'))
    const answer = await fetch(new URL(understand(url), appUrl), {
      method,
      headers: { Token: String(token), 'Content-Type': type, 'Accept-Encoding': 'identity' },
      ...(method === 'POST' && { body: Buffer.from(sent, 'latin1') }),
    })
    const isJson = answer.headers.get('Content-Type')?.includes('json')
    const content = Buffer.from(await answer.arrayBuffer())
    response.writeHead(answer.status, Object.fromEntries(answer.headers))
    response.end(isJson ? translate(content.toString(), dialect) : content)
  })
  await new Promise<void>(done => server.listen(0, '127.0.0.1', done))
  onTestFinished(() => void server.close())
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}`
}

test('a payment is applied for, approved and paid with a server that writes all values as texts', async () => {
  storedByAll.serveUrl = await serverOfOthers('texts')
  const list = 'workFinance/pages/everydayPay/index'
  const title = '鼎石混凝土有限公司_1500.50_李晓峰'
  const staff = await signIn('staff')
  await staff.open(list)
  await staff.tap('新增')
  await staff.choose({ 付款对象: '鼎石混凝土有限公司', 款项类型: '办公费', 支付方式: '银行转账' })
  await staff.fill('申请金额(元)', '1500.50')
  await staff.tap('提交审批')
  await staff.toast('操作成功')

  await approve(list, title)

  const payer = await signIn('admin')
  await payer.open(list)
  await payer.tap(title)
  await payer.tap('支付')
  await payer.fill('本次支付金额(元)', '1500.50')
  await payer.choose({ 支付账户: '集团基本户' })
  await payer.chooseDay('交易日期')
  await payer.tap('提交')
  await payer.toast('操作成功')
  await payer.sees('已完成支付')
})

test('records of every type open with a server that has long ids and omits empty fields', async () => {
  storedByAll.serveUrl = await serverOfOthers('numbers')
  const { page } = await signIn('admin')
  const faults: string[] = []
  async function look(place: string) {
    await page.waitForTimeout(100)
    await expect.poll(() => page.locator('.van-loading').filter({ visible: true }).count()).toBe(0)
    const [fault] = /页面出错|失败|undefined|null|NaN|0000-00-00/.exec(await page.innerText('body')) ?? []
    if (fault) faults.push(`${place} shows ${fault}`)
  }
  let opened = 0
  for (const route of new Set([...kinds.values()].map(({ route }) => route).filter(Boolean))) {
    await page.evaluate(address => location.assign(address), `#/${route}`)
    await look(route)
    const card = page.locator('[data-card]').filter({ visible: true }).first()
    // Some pages have tiles instead of cards, such as the one for staff certificates.
    const isList = card.waitFor({ timeout: 1500 }).then(
      () => true,
      () => false,
    )
    if (!(await isList)) continue
    opened++
    await card.tap()
    await look(`the first of ${route}`)
  }
  expect(faults).toEqual([])
  expect(opened).toBeGreaterThan(70)
})
