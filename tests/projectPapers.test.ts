import { expect, test } from 'vitest'
import { approve, signIn } from './app'

test('an insourcing protocol is agreed on with its deductions, approved and signed', async () => {
  const list = 'workBenchProject/pages/protocol/index'
  const staff = await signIn('staff')
  await staff.open(list)
  await staff.tap('新增')
  await staff.fill('协议名称', '机电内包协议')
  await staff.choose({ 项目名称: '临江科创中心机电安装' })
  await staff.sees('青禾建设发展有限公司')
  await staff.choose({ 内包责任人: '袁磊 男' })
  for (const [item, money] of [
    ['管理费', '100'],
    ['工伤保险', '20.75'],
  ] as const) {
    await staff.tap('添加行')
    await staff.page.locator('tbody tr').last().tap()
    await staff.fill('费用项', item)
    await staff.fill('扣款金额', money)
    await staff.tap('确认')
  }
  await staff.sees('120.75')
  await staff.tap('提交审批')
  await staff.toast('操作成功')

  await approve(list, '机电内包协议')

  // The same person signs both, and only has to be chosen once.
  await staff.open(list)
  for (const name of ['机电内包协议', '门诊楼装修内包协议']) {
    await staff.swipe(name)
    await staff.tap('合同签订', name)
    if (name === '机电内包协议') await staff.choose({ 签订人: '程晓东 男' })
    await staff.sees('程晓东')
    await staff.tap('确认')
    await staff.toast('变更成功')
  }
  // The only protocol that isn’t signed is still in approval.
  const unsigned = staff.page.getByText('未签订').filter({ visible: true })
  await expect.poll(() => unsigned.count()).toBe(1)
})

test('an approved visa changes the money of its contract', async () => {
  const list = 'workBenchProject/pages/visa/index'
  const staff = await signIn('staff')
  await staff.open(list)
  await staff.tap('新增')
  await staff.choose({ 项目名称: '滨河路道路提升改造' })
  await staff.sees('滨河路道路提升改造施工总承包合同')
  await staff.fill('签证编号', 'QZ-77')
  await staff.fill('变更金额(元)', '12345.60')
  await staff.chooseDay('签证日期')
  await staff.tap('提交审批')
  await staff.sees('QZ-77')

  await approve(list, '滨河路道路提升改造')

  await staff.open('workBenchProject/pages/construction/index')
  await staff.tap('滨河路道路提升改造施工总承包合同')
  await staff.sees('12345.60')
})

test('a camera shows live video of the site, and can be retried when there is none', async () => {
  const staff = await signIn('staff')
  const { page } = staff
  await page.route('**/live/**', route => route.fulfill({ status: 404 }))
  await staff.open('workBenchProject/pages/site/index')
  await staff.swipe('CAM7120458')
  await staff.tap('播放', 'CAM7120458')
  await staff.sees('没有收到监控画面')
  staff.errors.length = 0

  await page.unroute('**/live/**')
  await staff.tap('重试')
  const seconds = () => page.locator('video').evaluate((video: HTMLVideoElement) => video.currentTime)
  await expect.poll(seconds).toBeGreaterThan(0)
  // The stream comes in parts of four seconds.
  const start = await seconds()
  await expect.poll(seconds, { timeout: 20_000 }).toBeGreaterThan(start + 5)
})
