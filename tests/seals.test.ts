import { test } from 'vitest'
import { approve, signIn } from './app'

const applications = 'workBenchOawork/pages/sealApply/index'

test('documents are sealed after approval, and one of them is returned', async () => {
  const staff = await signIn('staff')
  await staff.open(applications)
  await staff.tap('新增')
  await staff.fill('用章事由', '开户资料盖章')
  await staff.chooseDay('使用日期')
  for (const [name, seal] of [
    ['开户申请书', '公司公章'],
    ['授权委托书', '财务专用章'],
  ] as const) {
    await staff.tap('添加')
    await staff.fill('资料文件名称', name)
    await staff.fill('盖章份数', '2')
    await staff.tap('印章名称')
    await staff.tap(seal)
    await staff.tap('确认')
    await staff.misses('市政公司公章')
    await staff.tap('确认')
    await staff.misses('取消')
  }
  await staff.tap('提交审批')
  await staff.toast('操作成功')
  await approve(applications, '开户资料盖章')

  await staff.open(applications)
  await staff.tap('开户资料盖章')
  await staff.tap('盖章登记')
  await staff.tap('授权委托书')
  await staff.sees('取消')
  await staff.tap('否')
  await staff.tap('是')
  await staff.tap('确认')
  await staff.tap('保存')
  await staff.sees('盖章人')
  await staff.misses('盖章登记')
  await staff.tap('返回')
  await staff.tap('已盖章', '开户资料盖章')

  await staff.open('workBenchOawork/pages/sealInfo/index')
  await staff.tap('使用中', '财务专用章')
  await staff.open('workBenchOawork/pages/sealLend/index')
  await staff.swipe('授权委托书')
  await staff.tap('返还', '授权委托书')
  await staff.tap('确认')
  await staff.toast('返还成功')
  await staff.open('workBenchOawork/pages/sealInfo/index')
  await staff.tap('空闲', '财务专用章')
})
