import { afterAll, expect, test } from 'vitest'
import { defaultPassword } from '../src/utils/settings'
import { appUrl, newPhone } from './app'
import { Shell, strictServer } from './shell'

const business = await strictServer(appUrl)
afterAll(() => business.server.close())

const photo = { name: 'JPEG_1.jpg', mimeType: 'image/jpeg', buffer: Buffer.from('a photo') }
const contract = '合同"正文".pdf'

test('the app runs in Capacitor on a phone', async () => {
  const shell = new Shell()
  shell.kept.set('isFirstOpen', 'true')
  const phone = await newPhone({ serveUrl: business.url }, context => shell.enter(context))
  const { page } = phone
  await phone.fill('登录账号', 'staff')
  await phone.fill('密码', defaultPassword)
  // The app doesn't register for notifications before the user has agreed.
  expect(shell.asked.join()).not.toContain('PushNotifications')
  await phone.tap('我已阅读并同意')
  await phone.tap('登录')
  await phone.sees('工程管理助手')

  const list = 'workBenchProject/pages/procurement/index'
  await phone.open(list)
  await phone.tap('新增')
  await phone.fill('合同名称', '脚手架租赁合同')
  await phone.choose({ 项目名称: '临江新城三期安置房', 供应商: '力合机械租赁有限公司' })
  await phone.fill('合同金额(元)', '86000')

  await phone.tap('上传文件')
  await phone.sees('图库')
  await shell.tell('App', 'backButton')
  await phone.misses('图库')
  await phone.upload(contract)
  await phone.sees(contract)

  await phone.tap('上传文件')
  await phone.tap('图库')
  await phone.sees('拍照')
  await shell.tell('PushNotifications', 'pushNotificationActionPerformed', {
    notification: { data: { payload: JSON.stringify({ type: 'procurement_contract', process_id: 1 }) } },
  })
  await phone.sees('采购合同详情')
  await phone.misses('拍照')
  await shell.tell('App', 'backButton')
  await phone.tap('上传文件')
  await phone.tap('图库')
  const camera = page.waitForEvent('filechooser')
  await phone.tap('拍照')
  // With these two attributes, the web view opens the camera.
  const input = (await camera).element()
  expect([await input.getAttribute('accept'), await input.getAttribute('capture')]).toEqual(['image/*', ''])
  await (await camera).setFiles(photo)
  await phone.toast('上传成功')

  const send = shell.plugins.CapacitorHttp?.request
  shell.plugins.CapacitorHttp = {
    async request(options) {
      const answer = await send?.(options)
      if (options.url.endsWith('/add')) throw new Error('The connection has broken off')
      return answer
    },
  }
  await phone.tap('提交审批')
  await phone.sees('可能已经成功')
  expect(phone.errors.splice(0).join()).toContain('The connection has broken off')
  await phone.tap('取消')
  await phone.misses('可能已经成功')
  await shell.tell('App', 'backButton')
  await phone.tap('离开')
  await phone.tap('脚手架租赁合同')
  await phone.sees(contract)

  const process_id = new URLSearchParams(page.url().split('?')[1]).get('id')
  shell.close()
  await page.evaluate(() => localStorage.clear())
  const data = { payload: JSON.stringify({ type: 'procurement_contract', process_id }) }
  await shell.tell('PushNotifications', 'pushNotificationActionPerformed', { notification: { data } })
  await phone.open()
  await phone.sees('采购合同详情')
  await phone.sees('脚手架租赁合同')
  await shell.tell('App', 'backButton')
  await phone.sees('工程管理助手')
  // Repeat it: the app ignores a "back" that follows too soon.
  const leave = async () => {
    await shell.tell('App', 'backButton')
    return shell.asked.at(-1)
  }
  await expect.poll(leave).toBe('App.exitApp')

  await phone.tap('我的')
  await phone.tap('退出登录')
  shell.asked.length = 0
  await phone.tap('确认')
  await phone.sees('欢迎回来')
  for (const method of ['unregister', 'removeAllDeliveredNotifications'])
    await expect.poll(() => shell.asked).toContain(`PushNotifications.${method}`)
})
