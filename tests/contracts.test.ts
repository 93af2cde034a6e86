import { test } from 'vitest'
import { approve, signIn } from './app'

test('a procurement contract is added, approved, signed and altered', async () => {
  const staff = await signIn('staff')
  await staff.open('workBenchProject/pages/procurement/index')
  await staff.tap('新增')
  await staff.fill('合同名称', '脚手架租赁合同')
  await staff.choose({ 项目名称: '临江新城三期安置房', 供应商: '力合机械租赁有限公司' })
  await staff.fill('合同金额(元)', '86000')
  await staff.upload('合同正文.pdf')
  await staff.tap('提交审批')
  await staff.toast('操作成功')

  await approve('workBenchProject/pages/procurement/index', '脚手架租赁合同')

  await staff.open('workBenchProject/pages/procurement/index')
  await staff.swipe('脚手架租赁合同')
  await staff.tap('合同签订', '脚手架租赁合同')
  await staff.fill('签订地址', '临江市')
  await staff.tap('确认')
  await staff.toast('变更成功')
  await staff.tap('已签订', '脚手架租赁合同')
  await staff.sees('临江市')
  await staff.sees('合同正文.pdf')

  await staff.open('workBenchProject/pages/procurement/index')

  await staff.swipe('脚手架租赁合同')
  await staff.tap('合同变更', '脚手架租赁合同')
  await staff.sees('合同变更列表')
  await staff.tap('新增')
  await staff.fill('合同变更名称', '增加两层外架')
  await staff.fill('本次合同变更金额(元)', '12000.00')
  await staff.tap('提交审批')
  await staff.sees('增加两层外架')
})
