import type { Browser } from 'playwright-core'

const tile = {
  id: 3,
  title: '日常付款',
  extend: 'none',
  app_icon: '',
  app_path: 'workFinance/pages/everydayPay/index',
}
const others = Array.from({ length: 60 }, (_, place) => ({ ...tile, id: place + 4, title: `模块 ${place}` }))
const area = { id: 2, path: 'finance/pay', children: [tile, ...others] }
const menu = [{ id: 1, title: '财务管理', path: 'finance', children: [area] }]
const searched = ['款项摘要', '付款对象', '申请人', '所属公司'].map((label, place) => ({
  prop: `field_${place}`,
  label,
  inquireType: 'fuzzySearch',
}))

const record = (id: number) => ({
  id,
  title: `付款申请 ${id}`,
  approve_status: id % 3 ? 99 : 0,
  btn: { is_del: id % 3 ? 0 : 1 },
  pay_money: '1500.50',
  paid_money: '0.00',
  payer_unit_name: '鼎石混凝土有限公司',
  firm_name: '建设集团有限公司',
  creator_name: '李晓峰',
  createtime: '2026-12-30 09:30:00',
})

/**
 * Answers like a business server that has a single list. The token is the number of its rows. The app gets them all at
 * once, except when it fetches a single row again.
 */
export function answer(
  path: string,
  token: string,
  { page, page_size }: { page?: number; page_size?: number },
) {
  const total = Number(token)
  const list = Array.from({ length: total }, (_, place) => record(total - place))
  if (path.endsWith('/list'))
    return { list: page_size === 1 ? list.slice(Number(page) - 1, page) : list, total }
  if (path.includes('/look/')) return record(1)
  return path.endsWith('/get_set') ? searched : []
}

/** Opens a page on a phone with a signed-in user, and waits until everything has loaded. */
export async function openSignedIn(browser: Browser, address: string, length = 10) {
  const context = await browser.newContext({
    viewport: { width: 375, height: 740 },
    isMobile: true,
    hasTouch: true,
  })
  const page = await context.newPage()
  const stored = {
    isFirstOpen: true,
    token: String(length),
    userInfo: {},
    menu,
    buttonAuth: [{ name: 'allDel' }],
  }
  await page.addInitScript(values => {
    for (const [name, value] of Object.entries(values)) localStorage.setItem(name, JSON.stringify(value))
    // Playwright listens to the console, so each line would cost 50 ms.
    console.log = () => {}
  }, stored)
  await page.goto(address, { waitUntil: 'networkidle' })
  const devTools = await context.newCDPSession(page)
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  return page
}
