import { test } from 'vitest'
import { approve, signIn } from './app'

test('a project is revised, and its board shows the change once it is approved', async () => {
  const staff = await signIn('staff')
  await staff.tap('发起流程')
  await staff.tap('项目修订')
  await staff.tap('临江科创中心机电安装')
  await staff.tap('确定')
  await staff.fill('工程造价(元)', '35990000.00')
  await staff.tap('提交审批')
  await staff.sees('请输入修订原因')
  await staff.fill('修订原因', '按审计结果核减')
  await staff.tap('提交审批')
  await staff.toast('操作成功')
  await staff.tap('项目修订')
  await staff.sees('项目选择')

  await approve('subPages/pages/home/not_todo?active=0', '临江科创中心机电安装')

  await staff.open('pages/tabbar/project')
  await staff.tap('临江科创中心机电安装')
  await staff.sees('35990000.00元')
  await staff.tap('项目修订')
  await staff.tap('审批通过', '按审计结果核减')
  await staff.sees('修订查看')
  await staff.sees('35990000.00')
})
