import { test } from 'vitest'
import { signIn } from './app'

test('a missing partner is added from the form, and chosen at once', async () => {
  const staff = await signIn('staff')
  await staff.open('workBenchProject/pages/construction/form')
  await staff.tap('请选择甲方')
  await staff.tap('新增')
  await staff.fill('单位名称', '临江市体育局')
  await staff.tap('提交')
  await staff.tap('临江市体育局')
  await staff.tap('确定')
  await staff.sees('施工合同新增')
  await staff.sees('临江市体育局')

  // It stays a project owner when it is edited from its own page.
  await staff.open('workBenchBasics/pages/btype/index?type=2')
  await staff.tap('临江市体育局')
  await staff.tap('编辑')
  await staff.fill('联系人', '罗文')
  await staff.tap('提交')
  await staff.toast('操作成功')
  await staff.sees('往来单位详情')
  await staff.open('workBenchBasics/pages/btype/index?type=2')
  await staff.sees('罗文')
})

test('a payee can have any type, but a new payee needs one', async () => {
  const staff = await signIn('staff')
  await staff.open('workFinance/pages/everydayPay/form')
  await staff.tap('请选择付款对象')
  await staff.tap('新增')
  await staff.fill('单位名称', '临江快递服务部')
  await staff.tap('提交')
  await staff.sees('请输入所属分类')
  await staff.tap('请选择所属分类')
  await staff.tap('供应商')
  await staff.tap('提交')
  await staff.tap('临江快递服务部')
  await staff.tap('确定')
  await staff.sees('临江快递服务部')
  await staff.open('workBenchBasics/pages/btype/index?type=3')
  await staff.sees('临江快递服务部')
})
