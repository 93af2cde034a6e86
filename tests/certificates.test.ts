import dayjs from 'dayjs'
import { test } from 'vitest'
import { approve, signIn } from './app'

test('a certificate is added, found for a tender, applied for, and in use', async () => {
  const staff = await signIn('staff')
  await staff.open('workBenchLicense/pages/workBench/index')
  await staff.tap('注册类证书')
  await staff.tap('新增')
  await staff.choose({ 注册类别: '一级造价工程师', 人员姓名: '袁磊' })
  await staff.tap('添加专业')
  await staff.tap('请选择专业')
  await staff.tap('安装工程')
  await staff.tap('确认')
  await staff.tap('提交审批')
  await staff.toast('操作成功！')

  await approve('workBenchLicense/pages/certificateList/index?id=88', '一级造价工程师', ['manager'])

  await staff.open('workBenchLicense/pages/licenseApply/index')
  await staff.tap('请选择')
  await staff.tap('注册类证书')
  await staff.tap('一级造价工程师')
  await staff.tap('确认')
  await staff.tap('专业选择')
  await staff.tap('安装工程')
  await staff.tap('筛选')
  await staff.misses('高伟')
  await staff.tap('袁磊')
  await staff.tap('加入已选(1)')
  await staff.tap('已选:1')
  await staff.tap('投标用证申请')

  await staff.choose({ 项目名称: '澄湖湿地公园二期' })
  await staff.tap('袁磊')
  await staff.tap('请选择项目职责')
  await staff.tap('造价员')
  await staff.chooseDay('预计结束时间')
  await staff.tap('确认')
  await staff.tap('提交审批')
  await staff.toast('操作成功！')
  // Tap the end date, which is today: the title of the card would open the tender.
  await approve('workBenchLicense/pages/licenseApply/tender_apply?type=2', dayjs().format('YYYY-MM-DD'))

  await staff.open('workBenchLicense/pages/certificateList/index')
  await staff.tap('袁磊')
  await staff.sees('投标在用(不锁证)')
  await staff.tap('用证记录')
  await staff.tap('工程项目')
  await staff.tap('投标项目')
  await staff.sees('造价员')
})
