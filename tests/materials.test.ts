import { test } from 'vitest'
import { approve, signIn } from './app'

const folder = 'workBenchOnSite/pages/material'

test('ordered materials are received, and no more can be issued than is in stock', async () => {
  const staff = await signIn('staff')
  const enter = async (line: Record<string, string>) => {
    await staff.tap('C30商品混凝土')
    for (const [field, value] of Object.entries(line)) await staff.fill(field, value)
    await staff.tap('确认')
  }

  await staff.open(`${folder}/put/index`)
  await staff.tap('新增')
  await staff.fill('主题', '6层混凝土入库')
  await staff.choose({
    项目名称: '临江新城三期安置房',
    供应商: '鼎石混凝土有限公司',
    采购单: '5-8层混凝土采购',
    入库人: '唐勇',
  })
  await staff.chooseDay('入库日期')
  await staff.tap('采购单')
  await staff.tap('C30商品混凝土 (CL-0005)')
  await staff.tap('确定(1/1)')
  await enter({ 入库数量: '480', '入库单价(元)': '462' })
  await staff.tap('提交审批')
  await staff.toast('操作成功')
  await approve(`${folder}/put/index`, '6层混凝土入库')
  await staff.open(`${folder}/buy/index`)
  await staff.sees('已完成')

  await staff.open(`${folder}/out/form`)
  await staff.fill('主题', '6层混凝土浇筑')
  await staff.choose({ 项目名称: '临江新城三期安置房', 出库人: '唐勇', 领料人: '唐勇' })
  await staff.chooseDay('出库日期')
  await staff.tap('材料库')
  await staff.tap('C30商品混凝土 (CL-0005)')
  await staff.tap('确定(1/5)')
  await enter({ 出库数量: '481' })
  await staff.tap('提交审批')
  await staff.toast('C30商品混凝土库存不足，还差1立方米')
  await enter({ 出库数量: '480' })
  await staff.tap('提交审批')
  await staff.toast('操作成功')
})
