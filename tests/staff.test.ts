import { expect, test } from 'vitest'
import { approve, signIn } from './app'

const list = 'workBenchOawork/pages/staff/index'
const later = `${new Date().getFullYear() + 1}年`

const timesOf = (staff: Awaited<ReturnType<typeof signIn>>) =>
  async function chooseTime(field: string, year?: string) {
    await staff.tap(`请选择${field}`)
    if (year) await staff.tap(year)
    await staff.tap('下一步')
    await staff.tap('确认')
    await staff.misses('下一步')
  }

test('leave is applied for, approved, and ended early', async () => {
  const staff = await signIn('staff')
  const chooseTime = timesOf(staff)

  await staff.open(list)
  await staff.tap('新增')
  // As the sheet opens or closes, the second tap would hit another element.
  await staff.doubleTap('请选择请假类型', '护理假')
  await staff.doubleTap('护理假', '请选择开始时间')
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

test('the fields that a company has added to its form keep what was entered', async () => {
  const staff = await signIn('staff')
  const chooseTime = timesOf(staff)
  await staff.open('workBenchOawork/pages/staff/evection-form')
  await chooseTime('开始时间')
  await chooseTime('结束时间', later)
  await staff.fill('出差天数', '7')
  await staff.tap('保存草稿')
  await staff.sees('请输入报销项目')
  for (const choice of ['3', '餐饮', '对接部门', '工程管理部', '第一项目部', '确认']) await staff.tap(choice)
  await staff.fill('会场编号', '3E2')
  await staff.pick('请选择同行人员', '邓紫薇', '袁磊')
  await staff.tap('保存草稿')
  await staff.toast('操作成功')

  await staff.open(list)
  await staff.tap('出差')
  await staff.tap('李晓峰_7天')
  await staff.sees('袁磊')
  const texts = () => staff.page.locator('.record-fields dd').allTextContents()
  const before = await texts()
  expect(before).toEqual(expect.arrayContaining(['3', '餐饮', '第一项目部', '3E2', '邓紫薇,袁磊']))
  await staff.tap('编辑')
  await staff.fill('出差事由', '看样板')
  await staff.tap('保存草稿')
  await staff.sees('看样板')
  await expect.poll(texts).toEqual(before.map((text, place) => (place === 3 ? '看样板' : text)))
})
