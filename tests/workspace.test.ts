import { expect, test } from 'vitest'
import { signIn } from './app'

type Phone = Awaited<ReturnType<typeof signIn>>

/** Starts the app anew and reads what a tile of the home tab counts. */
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

test('an application goes from hand to hand', async () => {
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
  const title = '众匠建筑劳务有限公司_1280.5_李晓峰'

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
