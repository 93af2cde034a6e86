import { test } from 'vitest'
import { signIn } from './app'

test('an approved tender gets a bid clerk and another state', async () => {
  const staff = await signIn('staff')
  await staff.open('workBenchTender/pages/tenderProject/index')
  await staff.tap('澄湖湿地公园二期')
  await staff.tap('更多操作')
  await staff.tap('标书员')
  await staff.tap('请选择标书员')
  await staff.tap('袁磊')
  await staff.tap('确定')
  await staff.tap('确认')
  await staff.toast('操作成功')

  await staff.tap('变更状态')
  await staff.sees('跟进中')
  await staff.tap('请选择变更后状态')
  await staff.tap('已中标')
  await staff.fill('变更原因', '中标公示')
  await staff.tap('确认')
  await staff.toast('操作成功')

  await staff.tap('返回')
  await staff.tap('已中标', '标书员：袁磊')
})
