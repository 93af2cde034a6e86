import { test } from 'vitest'
import { approve, signIn } from './app'

const list = 'workBenchOawork/pages/staff/index'
const later = `${new Date().getFullYear() + 1}年`

test('leave is applied for, approved, and ended early', async () => {
  const staff = await signIn('staff')
  async function chooseTime(field: string, year?: string) {
    await staff.tap(`请选择${field}`)
    if (year) await staff.tap(year)
    await staff.tap('下一步')
    await staff.tap('确认')
    await staff.misses('下一步')
  }

  await staff.open(list)
  await staff.tap('新增')
  await staff.tap('请选择请假类型')
  await staff.tap('护理假')
  await chooseTime('开始时间')
  await staff.tap('请选择结束时间')
  await staff.sees('下一步')
  await staff.page.goBack()
  await staff.misses('下一步')
  await chooseTime('结束时间', later)
  await staff.fill('请假天数', '8')
  await staff.tap('提交审批')
  await staff.toast('操作成功')
  await approve(list, '李晓峰_工程管理部_护理假_8天')

  await staff.tap('销假')
  await staff.sees('请假2天_已休1天')
  await staff.tap('新增')
  await staff.tap('请选择请假单')
  await staff.page.getByText('护理假_8天').tap()
  await chooseTime('实际开始时间')
  await chooseTime('实际结束时间', later)
  await staff.fill('实际休假天数', '5')
  await staff.tap('提交审批')
  await staff.tap('李晓峰_工程管理部_请假8天_已休5天')
  await staff.sees('销假详情')
  await staff.sees('护理假_8天')
  await staff.tap('撤回')
  await staff.tap('确认')
  await staff.tap('草稿', '请假8天_已休5天')
  await staff.tap('编辑')
  await staff.fill('实际休假天数', '6')
  await staff.tap('提交审批')
  await staff.sees('撤回')
  await staff.tap('返回')
  await staff.tap('审批中', '请假8天_已休6天')
})
