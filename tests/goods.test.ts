import { test } from 'vitest'
import { approve, signIn } from './app'

const folder = 'workBenchOawork/pages'

test('office goods are registered together, asked for and handed out', async () => {
  const staff = await signIn('staff')
  await staff.open(`${folder}/officeGoodsList/index`)
  await staff.tap('新增')
  for (const [name, quantity] of [
    ['白板笔', '12'],
    ['订书机', '3'],
  ] as const) {
    await staff.tap('新增')
    await staff.fill('物品名称', name)
    for (const field of ['品牌/规格', '计量单位', '制造商']) await staff.fill(field, '得力')
    await staff.fill('单价(元)', '2.5')
    await staff.fill('本次入库量', quantity)
    await staff.tap('确认')
    await staff.sees(name)
  }
  await staff.tap('提交')
  await staff.toast('操作成功')

  await staff.open(`${folder}/officeGoodsPull/form`)
  await staff.choose({ 申领人: '邓紫薇' })
  await staff.fill('领用事由', '会议室白板')
  await staff.tap('从物品库中选择')
  await staff.tap('白板笔')
  await staff.tap('确定(1/6)')
  await staff.tap('白板笔')
  await staff.fill('申领数量', '13')
  await staff.tap('确认')
  await staff.tap('提交审批')
  await staff.toast('白板笔库存不足')
  await staff.tap('白板笔')
  await staff.fill('申领数量', '5')
  await staff.tap('确认')
  await staff.tap('提交审批')
  await staff.toast('操作成功')
  await approve(`${folder}/officeGoodsPull/index`, '会议室白板', ['manager'])

  await staff.open(`${folder}/officeGoodsPull/index`)
  await staff.tap('会议室白板')
  await staff.tap('出库登记')
  await staff.choose({ 出库登记人: '邓紫薇' })
  await staff.chooseDay('出库日期')
  await staff.tap('提交')
  await staff.sees('已领取')
  await staff.open(`${folder}/officeGoodsList/index`)
  // The card shows the remaining stock.
  await staff.tap('7', '白板笔')
})
