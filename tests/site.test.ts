import { test } from 'vitest'
import { approve, signIn } from './app'

test('materials are planned and approved, and a requisition takes them from the plan', async () => {
  const staff = await signIn('staff')
  const confirmChoice = () => staff.page.getByRole('button', { name: /^确定/ }).tap()
  const plans = 'workBenchOnSite/pages/material/plan/index'
  await staff.open(plans)
  await staff.tap('新增')
  await staff.tap('从基础库选择')
  await staff.toast('请先选择项目')
  await staff.fill('主题', '防洪堤临时设施材料计划')
  await staff.tap('请选择项目名称')
  await staff.tap('云溪河防洪堤加固')
  await staff.tap('确定')

  await staff.tap('从基础库选择')
  for (const material of ['密目式安全立网', '木方', '膨胀螺栓']) await staff.tap(material)
  await confirmChoice()
  for (const [material, count, price] of [
    ['密目式安全立网', '1.5', '1.5'],
    ['木方', '3', '0.1'],
    ['膨胀螺栓', '100', '12.8'],
  ] as const) {
    await staff.tap(material)
    await staff.fill('计划总量', count)
    await staff.fill('计划单价', price)
    await staff.tap('确认')
    await staff.misses('计划明细')
  }
  await staff.sees('1282.55')
  await staff.tap('木方')
  await staff.tap('删除')
  await staff.sees('确认删除吗？')
  await staff.tap('确认')
  await staff.sees('1282.25')
  await staff.tap('提交审批')
  await staff.toast('操作成功')
  await approve(plans, '防洪堤临时设施材料计划')

  await staff.open('workBenchOnSite/pages/material/brauch/index')
  await staff.tap('新增')
  await staff.fill('主题', '围挡安全网需用申请')
  await staff.tap('请选择项目名称')
  await staff.tap('云溪河防洪堤加固')
  await staff.tap('确定')
  await staff.tap('请选择计划使用日期')
  await staff.tap('确认')
  await staff.tap('从材料计划选择')
  await staff.tap('密目式安全立网')
  await confirmChoice()
  await staff.tap('密目式安全立网')
  await staff.tap('查看材料详细信息')
  await staff.sees('1.8×6m')
  await staff.fill('本次申请数量', '1')
  await staff.tap('确认')
  await staff.tap('提交审批')
  await staff.tap('围挡安全网需用申请')
  await staff.tap('密目式安全立网')
  await staff.sees('历史需用申请数量')
})

test('an inspection with a failed item and its photo is recorded and approved', async () => {
  const staff = await signIn('staff')
  const { page } = staff
  const inspections = 'workBenchOnSite/pages/quality/inspect/index'
  await staff.open(inspections)
  await staff.tap('新增')
  await staff.fill('巡检名称', '外墙保温巡检')
  await staff.tap('请选择检查项目')
  await staff.tap('临江新城三期安置房')
  await staff.tap('确定')
  await staff.tap('请选择巡检人')
  await staff.tap('程晓东')
  await staff.tap('确定')
  await staff.tap('请选择巡检日期')
  await staff.tap('确认')

  await staff.tap('添加检查项')
  await staff.tap('不合格')
  await staff.fill('检查项', '保温板空鼓')
  const photo = { name: '空鼓.png', mimeType: 'image/png', buffer: await page.screenshot() }
  await page.locator('.van-uploader__input').setInputFiles(photo)
  await staff.tap('确认')
  await staff.tap('添加检查项')
  await staff.tap('不合格')
  await staff.fill('检查项', '锚栓数量')
  await staff.tap('合格')
  await staff.tap('确认')
  await staff.tap('提交审批')
  await staff.toast('操作成功')

  const title = '【日常巡检】 外墙保温巡检'
  await approve(inspections, title)
  await staff.tap(title)
  await staff.tap('巡检明细')
  await staff.sees('锚栓数量')
  await staff.tap('空鼓.png')
  await page.locator('.van-image-preview img').waitFor()
  await page.locator('.van-image-preview__close-icon').tap()
  await staff.sees('下发整改通知')

  await staff.open(inspections)
  await staff.tap('【日常巡检】 第二实验小学砌体日常巡检')
  await staff.tap('巡检明细')
  await staff.sees('构造柱马牙槎')
  await staff.misses('下发整改通知')
})
