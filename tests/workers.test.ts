import { expect, test } from 'vitest'
import { signIn } from './app'

const dot =
  'iVBORw0KGgoAAAANSUhEUgAAAAoAAAAKCAYAAACNMs+9AAAAFUlEQVR42mNk+M9Qz0AEYBxVSF+FABJADveWkH6oAAAAAElFTkSuQmCC'
const photo = { name: 'a.png', mimeType: 'image/png', buffer: Buffer.from(dot, 'base64') }

test('a craft is added, and then a worker with this craft', async () => {
  const admin = await signIn('admin')
  const { page } = admin
  const crafts = 'workBenchBasics/pages/project_worker/index'
  await admin.open(crafts)
  await admin.tap('新增')
  await admin.tap('确认')
  await admin.toast('请输入名称')
  await admin.fill('工人工种类别名称', '测量放线工')
  await admin.fill('备注', '需持证')
  await admin.tap('确认')
  await admin.toast('操作成功')
  await admin.swipe('混凝土工')
  await admin.tap('删除', '混凝土工')
  await admin.tap('确认')
  await admin.misses('混凝土工')

  await admin.open('workBenchLabourservice/pages/roster/index')
  await admin.tap('新增')
  await admin.fill('姓名', '石大山')
  await admin.fill('身份证号', '320501198803071018')
  await admin.fill('联系电话', '13700060001')
  await admin.choose({ 工种: '测量放线工', 所属班组: '木工二班' })
  const chooser = page.waitForEvent('filechooser')
  await page.locator('.van-uploader__input').tap()
  await (await chooser).setFiles(photo)
  await admin.tap('提交')
  await admin.toast('操作成功')

  await admin.tap('筛选')
  await admin.choose({ 所属班组: '木工二班' })
  await page.getByRole('button', { name: '筛选' }).last().tap()
  await admin.sees('共计 3 条数据')
  await admin.tap('石大山 男 0')
  const shown = page.getByRole('img', { name: '图片' })
  await expect.poll(() => shown.evaluate(image => (image as HTMLImageElement).naturalWidth)).toBe(10)
  await admin.tap('编辑')
  await admin.fill('年龄', '38')
  await admin.tap('提交')
  await admin.sees('工人花名册查看')
  await admin.tap('返回')
  await admin.tap('石大山 男 38')

  await admin.open(crafts)
  await admin.swipe('测量放线工')
  expect(await page.locator('.van-swipe-cell', { hasText: '测量放线工' }).getByText('删除').count()).toBe(0)
  await admin.tap('修改', '测量放线工')
  await expect.poll(() => page.getByLabel('备注').inputValue()).toBe('需持证')
  await admin.tap('禁用')
  await admin.tap('确认')
  await admin.toast('操作成功')
  await admin.open('workBenchBasics/pages/chooseSetting/index?type=workcraft_type')
  await admin.sees('木工')
  await admin.misses('测量放线工')
})
