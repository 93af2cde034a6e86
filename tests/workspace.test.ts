import { expect, test } from 'vitest'
import { defaultPassword } from '../src/utils/settings'
import { signIn } from './app'

type Phone = Awaited<ReturnType<typeof signIn>>

/** Restarts the app and reads the counter of a tile on the home tab. */
async function counted(phone: Phone, tile: string) {
  await phone.open()
  const counter = phone.page.getByRole('button', { name: tile }).locator('b')
  await phone.page.waitForLoadState('networkidle')
  return (await counter.count()) ? Number(await counter.textContent()) : 0
}
const openTile = (phone: Phone, name: string) => phone.page.getByRole('button', { name }).tap()

async function agree(phone: Phone) {
  await phone.tap('审批')
  await phone.tap('确认同意')
  await phone.toast('操作成功')
}

test('an application passes from the applicant to the approvers, and to the colleagues in copy', async () => {
  const [staff, manager, director, admin] = await Promise.all([
    signIn('staff'),
    signIn('manager'),
    signIn('director'),
    signIn('admin'),
  ])
  const before = { todo: await counted(manager, '待我审批'), done: await counted(manager, '已办流程') }

  await openTile(staff, '发起流程')
  await staff.tap('日常付款')
  for (const [field, choice] of [
    ['付款对象', '众匠建筑劳务有限公司'],
    ['款项类型', '办公费'],
    ['支付方式', '银行转账'],
  ] as const) {
    await staff.tap(field)
    await staff.tap(choice)
    await staff.tap('确定')
  }
  await staff.fill('申请金额(元)', '1280.5')
  await staff.tap('提交审批')
  await staff.toast('操作成功')
  await staff.sees('发起流程')
  const title = '众匠建筑劳务有限公司_1280.50_李晓峰'

  expect(await counted(manager, '待我审批')).toBe(before.todo + 1)
  await openTile(manager, '待我审批')
  await manager.tap(title)
  await agree(manager)
  await manager.sees('共计')
  await manager.misses(title)
  await manager.tap('我已审批')
  await manager.sees(title)
  expect(await counted(manager, '已办流程')).toBe(before.done + 1)

  const unread = await counted(director, '未读消息')
  await openTile(director, '未读消息')
  await director.tap(`待您审批：日常付款「${title}」`)
  await agree(director)
  expect(await counted(director, '未读消息')).toBe(unread - 1)

  await openTile(admin, '待我审批')
  await admin.tap('抄送给我')
  await admin.tap(title)
  await admin.sees('日常付款详情')
  await admin.sees('审批通过')
})

test('a work report reaches the colleagues it is meant for', async () => {
  const [staff, manager] = await Promise.all([signIn('staff'), signIn('manager')])
  await openTile(staff, '工作汇报')
  await staff.tap('新增')
  await staff.tap('提交')
  await staff.sees('请输入汇报对象')
  await staff.tap('周报')
  await staff.fill('汇报详情', '完成桩基检测')
  await staff.fill('明日计划', '开始承台施工')
  await staff.tap('汇报对象')
  await staff.tap('筛选')
  await staff.fill('员工姓名', '王')
  await staff.tap('筛选')
  await staff.tap('王建国')
  await staff.tap('确定(1/1)')
  await staff.tap('提交')
  await staff.toast('操作成功')

  await openTile(manager, '汇报给我')
  await manager.tap('完成桩基检测')
  await manager.sees('下周计划')
  await manager.misses('删除')

  await staff.tap('完成桩基检测')
  await staff.tap('编辑')
  await staff.fill('汇报详情', '完成桩基检测和验收')
  await staff.tap('提交')
  await staff.toast('操作成功')
  await staff.sees('工作汇报详情')
  await staff.tap('返回')
  await staff.tap('完成桩基检测和验收')
  await staff.tap('删除')
  await staff.tap('确认')
  await staff.toast('删除成功')
  await staff.sees('共计')
  await staff.misses('完成桩基检测')
})

test('a plan is written, done and deleted', async () => {
  const manager = await signIn('manager')
  await openTile(manager, '日程管理')
  await manager.tap('新增')
  for (const day of ['计划开始时间', '计划结束时间']) {
    await manager.tap(day)
    await manager.tap('确认')
  }
  await manager.fill('日程内容', '召开图纸会审')
  await manager.tap('提交')
  await manager.toast('操作成功')

  await manager.swipe('召开图纸会审')
  await manager.tap('编辑', '召开图纸会审')
  await manager.tap('已办')
  await manager.tap('提交')
  await manager.toast('操作成功')
  await manager.sees('已办')

  await manager.swipe('召开图纸会审')
  await manager.tap('删除', '召开图纸会审')
  await manager.tap('确认')
  await manager.toast('删除成功')
  await manager.misses('召开图纸会审')
  await manager.sees('部门月度总结')

  const staff = await signIn('staff')
  await openTile(staff, '日程管理')
  await staff.swipe('参加项目周例会')
  await staff.sees('编辑')
  expect(await staff.page.getByText('删除').count()).toBe(0)
})

test('users can change their own profile and password', async () => {
  const phone = await signIn('staff')
  const { page, errors } = phone
  const own = '**/admin/user/look/*'
  await page.route(own, route => route.abort())
  await phone.tap('我的')
  await phone.tap('编辑个人资料')
  await phone.sees('请检查服务器地址')
  await phone.misses('提交')
  expect(errors.splice(0).join()).toContain('ERR_FAILED')
  await page.unroute(own)
  await phone.tap('重试')

  await phone.fill('姓名', '')
  await phone.tap('提交')
  await phone.sees('请输入姓名')
  await phone.fill('姓名', '李晓峰峰')
  const chooser = page.waitForEvent('filechooser')
  await phone.tap('更换头像')
  await (await chooser).setFiles('public/brv2/home/worker_1.png')
  await page.locator('.photo img[src*="/files/"]').waitFor()
  await phone.tap('提交')
  await phone.toast('修改成功')
  await phone.sees('李晓峰峰')
  await page.locator('.photo img[src*="/files/"]').waitFor()

  await phone.tap('账号安全')
  const change = async (old: string, fresh: string, again = fresh) => {
    await phone.fill('原密码', old)
    await phone.fill('新密码', fresh)
    await phone.fill('确认密码', again)
    await phone.tap('提交')
  }
  await change(defaultPassword, defaultPassword)
  await phone.sees('新密码必须与当前密码不同!')
  await change(defaultPassword, 'a', 'b')
  await phone.sees('请与新密码保持一致!')
  await change('wrong', 'a')
  await phone.toast('原密码错误')
  await change(defaultPassword, 'a')
  await phone.toast('修改成功')

  await phone.sees('个人信息')
  await phone.tap('账号安全')
  await phone.tap('注销账号')
  await phone.tap('提交')
  await phone.toast('请勾选同意注销账号')
  await phone.tap('我确认并同意进行账号注销')
  await phone.tap('提交')
  await phone.sees('欢迎回来')
  await phone.fill('登录账号', 'staff')
  await phone.fill('密码', 'a')
  await phone.tap('我已阅读并同意')
  await phone.tap('登录')
  await phone.toast('登录成功')
})
