import { test } from 'vitest'
import { signIn } from './app'

test('a notice is drafted for a department, published, and read from the home tab', async () => {
  const [admin, staff] = await Promise.all([signIn('admin'), signIn('staff')])
  await admin.open('workBenchOawork/pages/inform/index')
  await admin.tap('新增')
  await admin.fill('标题', '周五停电检修')
  await admin.tap('请输入通知内容')
  await admin.page.locator('.ql-editor').fill('请提前保存资料')
  await admin.tap('确认')
  await admin.tap('部门')
  await admin.tap('发布')
  await admin.toast('请选择通知对象的范围')
  await admin.choose({ 对象范围: '工程管理部' })
  await admin.sees('工程管理部')
  await admin.tap('保存草稿')
  await admin.tap('周五停电检修')

  await staff.open()
  await staff.sees('关于假期值班安排的通知')
  await staff.misses('周五停电检修')

  // The department is kept, though nobody chooses it again.
  await admin.tap('编辑')
  await admin.tap('发布')
  await admin.misses('保存草稿')

  await staff.open()
  await staff.page.getByText('周五停电检修').tap()
  await staff.sees('请提前保存资料')
  await staff.misses('编辑')
})
