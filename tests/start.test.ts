import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { defaultPassword } from '../src/utils/settings'
import { newPhone } from './app'

test('from the first start to signing out', async () => {
  const phone = await newPhone()
  const { page } = phone
  await phone.swipe('引导页')
  await phone.swipe('引导页')
  await phone.tap('立即体验')

  await phone.tap('登录')
  await phone.sees('服务条款和使用条件')
  await phone.tap('同意')
  await phone.tap('登录')
  await phone.toast('请先检查账号密码是否填写')
  await phone.fill('登录账号', 'staff')
  await phone.fill('密码', 'wrong')
  await phone.tap('登录')
  await phone.toast('账号或密码错误')
  await phone.fill('密码', defaultPassword)
  await phone.tap('登录')
  await phone.toast('登录成功')

  await phone.sees('工程管理助手')
  await phone.tap('工作台')
  await phone.sees('施工合同')
  await page.evaluate(() => {
    location.hash = '#/workFinance/pages/unknown/index'
  })
  await phone.sees('页面不存在')
  await phone.tap('返回')
  await phone.sees('施工合同')

  await phone.open()
  await phone.sees('工程管理助手')
  await phone.tap('我的')
  await phone.tap('退出登录')
  await phone.tap('确认')
  await phone.sees('欢迎回来')
  await phone.open()
  await phone.sees('欢迎回来')
})

test('the first page shows before any code has run, and stays the same afterwards', async () => {
  const phone = await newPhone({ isFirstOpen: 'true' })
  const { page, errors } = phone
  await phone.sees('欢迎回来')
  await page.waitForLoadState('networkidle')
  const started = await page.screenshot()

  await page.route('**/*.js', route => route.fulfill({ contentType: 'text/javascript', body: '' }))
  await phone.open()
  await phone.sees('欢迎回来')
  await page.waitForLoadState('networkidle')
  // Two renderings of the same page can differ in a few pixels. A single other letter changes far more.
  expect(await differingPixels(page, started, await page.screenshot())).toBeLessThan(20)

  await page.route('**/*.js', route => route.abort(), { times: 1 })
  await phone.open()
  await phone.sees('页面打开失败')
  expect(errors.splice(0).join()).toContain('ERR_FAILED')
  await page.unrouteAll()
  await phone.tap('重试')
  await phone.fill('登录账号', 'staff')
})

function differingPixels(page: Page, first: Buffer, second: Buffer) {
  return page.evaluate(
    async ([first, second]) => {
      const pixels = async (png: string) => {
        const image = Object.assign(new Image(), { src: `data:image/png;base64,${png}` })
        await image.decode()
        const { width, height } = image
        const canvas = new OffscreenCanvas(width, height).getContext(
          '2d',
        ) as OffscreenCanvasRenderingContext2D
        canvas.drawImage(image, 0, 0)
        return new Uint32Array(canvas.getImageData(0, 0, width, height).data.buffer)
      }
      const others = await pixels(second)
      return (await pixels(first)).filter((pixel, at) => pixel !== others[at]).length
    },
    [first.toString('base64'), second.toString('base64')] as const,
  )
}
