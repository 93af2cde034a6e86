import { expect, test } from 'vitest'
import { signIn } from './app'

test('pages close one by one, survive a reload, and close together when the session ends', async () => {
  const phone = await signIn('manager')
  const { page } = phone
  const tile = page.getByRole('button', { name: '已办流程' })
  const card = page.locator('[data-card]').first()
  await tile.tap()
  await card.tap()
  await phone.sees('流程记录')
  await phone.doubleTap('返回')
  await phone.sees('流程管理')

  await card.tap()
  await page.reload()
  await phone.sees('流程记录')
  await phone.tap('返回')
  await phone.sees('工程管理助手')

  await tile.tap()
  await card.waitFor()
  await page.evaluate(() => localStorage.setItem('token', '"expired"'))
  await card.tap()
  await phone.sees('登录已失效')
  await page.goBack()
  await phone.sees('欢迎回来')
  await phone.misses('登录已失效')
})

test('a page that could not load offline opens once the network is back', async () => {
  const phone = await signIn('staff')
  const { page, errors } = phone
  await phone.tap('工作台')
  await phone.sees('施工合同')
  await page.waitForLoadState('networkidle')
  await page.context().setOffline(true)
  await phone.tap('日常付款')
  await phone.sees('页面打开失败，请检查网络')
  await phone.tap('重试')
  await phone.sees('页面打开失败，请检查网络')
  await page.context().setOffline(false)
  await phone.tap('重试')
  await phone.sees('日常付款列表')

  await phone.tap('筛选')
  await page.goBack()
  await phone.misses('重置')
  await phone.sees('日常付款列表')
  await phone.tap('返回')
  // In browsers that remember a failed import, 重试 has restarted the app, and 返回 leads to the home tab.
  await phone.tap('工作台')

  // A new build has replaced the files of the running app: only a reload helps.
  let isRenewed = false
  page.on('request', request => {
    isRenewed ||= request.isNavigationRequest()
  })
  await page.route(/\/assets\/projectPay/, route =>
    isRenewed ? route.continue() : route.fulfill({ status: 404 }),
  )
  await phone.tap('项目付款')
  await phone.sees('页面打开失败，请检查网络')
  await phone.tap('重试')
  await phone.sees('项目付款列表')
  expect(errors.splice(0).join()).toContain('ERR_INTERNET_DISCONNECTED')
})

test('a picker opens even if its code gets lost once, and the form stays intact if the code is gone', async () => {
  const phone = await signIn('staff')
  const { page, errors } = phone
  await phone.open('workFinance/pages/everydayPay/form')
  await phone.fill('申请金额(元)', '1500')
  await page.clock.install()
  // Older browsers remember the failure. Here, too, the file never comes from its first address.
  let isLost = false
  await page.route(/\/assets\/chooseUnit[^?]+$/, async route => {
    if (isLost) await route.abort()
    isLost = true
  })
  await Promise.all([page.waitForRequest(/\/assets\/chooseUnit/), phone.tap('请选择付款对象')])
  await page.clock.fastForward(20_000)
  await phone.tap('鼎石混凝土有限公司')
  await phone.tap('确定')

  // The user goes back to the form before the answer arrives.
  let isLeft = () => {}
  const left = new Promise<void>(done => {
    isLeft = done
  })
  const gone = /\/assets\/chooseSetting/
  await page.route(gone, route => route.fulfill({ status: 404 }))
  await phone.tap('请选择支付方式')
  await phone.sees('页面打开失败，请检查网络')
  await page.route(gone, route => left.then(() => route.fulfill({ status: 404 })))
  await Promise.all([page.waitForRequest(gone), phone.tap('重试')])
  await page.goBack()
  await phone.sees('日常付款新增')
  errors.length = 0
  isLeft()
  await expect.poll(() => errors.join()).toContain('Failed to fetch')
  await page.waitForLoadState('networkidle')
  await phone.sees('鼎石混凝土有限公司')
  expect(await page.getByLabel('申请金额(元)').inputValue()).toBe('1500')
  errors.length = 0
})

test('signing in with another account in one tab also switches the other tabs', async () => {
  const staff = await signIn('staff')
  await staff.sees('hello 李晓峰')
  const manager = await signIn('manager')
  const stored = await manager.page.evaluate(() => ({ ...localStorage }))
  const otherTab = await staff.page.context().newPage()
  await otherTab.goto(staff.page.url())
  await otherTab.evaluate(values => Object.assign(localStorage, values), stored)
  await staff.sees(`hello ${JSON.parse(stored.userInfo ?? '').username}`)
})

test('pages slide in and out, and only the incoming page can be used meanwhile', async () => {
  const phone = await signIn('staff')
  const { page } = phone
  await page.emulateMedia({ reducedMotion: 'no-preference' })
  const devTools = await page.context().newCDPSession(page)
  await devTools.send('Animation.enable')
  const pages = () =>
    page.locator('.frame').evaluateAll(frames => frames.map(frame => frame.hasAttribute('data-leaving')))

  await devTools.send('Animation.setPlaybackRate', { playbackRate: 0.01 })
  await phone.tap('日程管理')
  await expect.poll(pages).toEqual([true, false])
  const address = page.url()
  await page.locator('[data-leaving]').getByText('工作台').dispatchEvent('click')
  expect(page.url()).toBe(address)
  await page.goBack()
  await expect.poll(pages).toEqual([false, true])
  await devTools.send('Animation.setPlaybackRate', { playbackRate: 1 })
  await phone.tap('我的')
  await phone.sees('个人信息')
  expect(await pages()).toEqual([false])
})

test('the focus moves into a sheet, stays inside, and returns when the sheet closes', async () => {
  const phone = await signIn('staff')
  const { page } = phone
  await phone.open('workBenchOawork/pages/staff/leave-form')
  const field = page.getByRole('button', { name: '请选择请假类型', exact: true })
  await field.focus()
  await page.keyboard.press('Enter')
  const sheet = page.getByRole('dialog', { name: '请假类型' })
  const isInSheet = () => sheet.evaluate(element => element.contains(document.activeElement))
  await expect.poll(isInSheet).toBe(true)
  for (const key of [...Array(12).fill('Tab'), ...Array(12).fill('Shift+Tab')]) {
    await page.keyboard.press(key)
    await expect.poll(isInSheet).toBe(true)
  }
  await page.keyboard.press('Escape')
  await sheet.waitFor({ state: 'hidden' })
  expect(await field.evaluate(element => element === document.activeElement)).toBe(true)
  await phone.sees('请假新增')
})

test('tabs, records and their lines can be opened with the keyboard', async () => {
  const phone = await signIn('staff')
  const { page } = phone
  await phone.open('subPages/pages/home/not_todo')
  // The code for keyboards loads after the first page.
  await expect
    .poll(async () => {
      await page.getByRole('tab', { name: '待我审批' }).press('ArrowRight')
      return page.getByRole('tab', { name: '我已审批', selected: true }).count()
    })
    .toBe(1)
  await page.evaluate(() => location.assign('#/workBenchOnSite/pages/material/put/index'))
  await page.getByRole('button', { name: '5层混凝土入库' }).press('Enter')
  await page.getByRole('button', { name: 'C30商品混凝土' }).press('Enter')
  await page.getByRole('dialog').getByText('C30商品混凝土').waitFor()
})

test('a form can be filled in with the keyboard', async () => {
  const phone = await signIn('staff')
  const { page } = phone
  await phone.open('workBenchOawork/pages/staff/evection-form')
  await phone.sees('住宿星级')
  const readFocused = () =>
    page.evaluate(() => {
      const focused = document.activeElement
      return focused?.getAttribute('aria-label') ?? focused?.textContent?.trim()
    })
  /** Presses Tab until the element with this name has the focus, and then `key`. */
  async function press(name: string, key = 'Enter') {
    const move = () => page.keyboard.press('Tab').then(readFocused)
    await expect.poll(move, { interval: 20 }).toBe(name)
    await page.keyboard.press(key)
  }
  await press('4', 'Space')
  await press('餐饮')
  const openSheet = (name: string) => press(name).then(() => page.getByRole('dialog').last().waitFor())
  await openSheet('请选择对接部门')
  for (const name of ['工程管理部', '第一项目部', '确认']) await press(name)
  const year = new Date().getFullYear()
  await openSheet('请选择订票日期')
  await press(`${year}年`, 'ArrowDown')
  await press('确认')
  await page.getByRole('radio', { name: '4', checked: true }).waitFor()
  await page.getByRole('checkbox', { name: '餐饮', checked: true }).waitFor()
  await page.getByRole('button', { name: '对接部门 第一项目部' }).waitFor()
  await page.getByRole('button', { name: `订票日期 ${year + 1}` }).waitFor()
})

test('all wheels of a region fit on the screen, however long its names are', async () => {
  const phone = await signIn('admin')
  await phone.open('workBenchProject/pages/project/form')
  await phone.tap('请选择项目地点')
  const { page } = phone
  for (const name of ['吉林省', '长春市']) await page.getByText(name, { exact: true }).dispatchEvent('click')
  await phone.sees('长春汽车经济技术开发区')
  const { x = 0, width = 0 } = (await page.locator('.van-picker-column').last().boundingBox()) ?? {}
  expect(x + width).toBeLessThanOrEqual(375)
})
