import { test } from 'vitest'
import { signIn } from './app'

test('the problems found by an inspection are fixed and checked again', async () => {
  const staff = await signIn('staff')
  const inspection = '三期安置房高处作业安全巡检'
  await staff.open('workBenchOnSite/pages/safety/inspect/index')
  await staff.sees('未发整改')
  await staff.page.getByText(inspection).tap()
  await staff.tap('下发整改通知')
  await staff.fill('整改名称', '电梯井口防护整改')
  await staff.sees('2#楼电梯井口防护门缺失')
  await staff.misses('脚手架连墙件')
  await staff.tap('保存草稿')
  await staff.sees('安全巡检详情')
  await staff.misses('下发整改通知')

  const notices = 'workBenchOnSite/pages/safety/rectify/index'
  await staff.open(notices)
  await staff.tap('电梯井口防护整改')
  await staff.tap('整改明细')
  await staff.tap('整改回复')
  await staff.tap('已完成')
  await staff.fill('说明', '防护门已装好')
  await staff.tap('确认')
  await staff.misses('整改回复')
  await staff.tap('复检验收')
  await staff.tap('确认')
  await staff.sees('不通过')

  // Editing the notice keeps the reply, although the form doesn't contain it.
  await staff.tap('基础信息')
  await staff.tap('编辑')
  await staff.sees('需要整改的问题')
  await staff.tap('临边洞口防护')
  await staff.fill('检查项', '电梯井口防护')
  await staff.tap('确认')
  await staff.tap('保存草稿')
  await staff.tap('整改明细')
  await staff.sees('电梯井口防护')
  await staff.sees('防护门已装好')
  await staff.tap('复检验收')
  await staff.tap('已通过')
  await staff.tap('确认')
  await staff.misses('复检验收')
  await staff.open(notices)
  await staff.sees('复检通过')
})

test('users are told when somebody else was faster: the reply form stays open, the check form closes', async () => {
  const [one, other] = [await signIn('admin'), await signIn('staff')]
  for (const phone of [one, other]) {
    await phone.open('workBenchOnSite/pages/safety/rectify/index')
    await phone.tap('防洪堤临时用电整改')
    await phone.tap('整改明细')
    await phone.tap('整改回复')
  }
  await other.fill('说明', '已上锁')
  await other.tap('确认')
  await other.sees('已上锁')
  await other.tap('复检验收')
  await other.tap('已通过')
  await one.fill('说明', '锁已更换')
  await one.tap('确认')
  await one.sees('请查看最新内容')
  await one.tap('确认')
  await one.misses('请查看最新内容')
  await one.tap('确认')
  await one.sees('锁已更换')

  // This user has checked the earlier reply, so the check is refused.
  await other.tap('确认')
  await other.sees('请查看最新内容')
  await other.tap('确认')
  await other.misses('复检日期')
  await other.sees('锁已更换')
})
