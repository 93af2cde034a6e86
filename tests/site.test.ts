import { expect, test } from 'vitest'
import { approve, signIn } from './app'

test('materials are planned and approved, and a requisition takes them from the plan', async () => {
  const staff = await signIn('staff')
  const plans = 'workBenchOnSite/pages/material/plan/index'
  await staff.open(plans)
  await staff.tap('新增')
  await staff.tap('从基础库选择')
  await staff.toast('请先选择项目')
  await staff.fill('主题', '防洪堤临时设施材料计划')
  await staff.choose({ 项目名称: '云溪河防洪堤加固' })

  await staff.pick('从基础库选择', '密目式安全立网', '木方', '膨胀螺栓')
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
  await staff.choose({ 项目名称: '云溪河防洪堤加固' })
  await staff.chooseDay('计划使用日期')
  await staff.pick('从材料计划选择', '密目式安全立网')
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
  await staff.choose({ 检查项目: '临江新城三期安置房', 巡检人: '程晓东' })
  await staff.chooseDay('巡检日期')

  await staff.tap('添加检查项')
  await staff.tap('不合格')
  await staff.fill('检查项', '保温板空鼓')
  const photo = { name: '空鼓.png', mimeType: 'image/png', buffer: await page.screenshot() }
  const chooser = page.waitForEvent('filechooser')
  await page.locator('.van-uploader__input').tap()
  await (await chooser).setFiles(photo)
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
  // The preview can't be closed in its first 700 ms, in case of a double tap.
  await page.waitForTimeout(700)
  await page.locator('.van-image-preview__close-icon').tap()
  await page.locator('.van-image-preview').waitFor({ state: 'hidden' })
  await staff.sees('下发整改通知')

  await staff.open(inspections)
  await staff.tap('【日常巡检】 第二实验小学砌体日常巡检')
  await staff.tap('巡检明细')
  await staff.sees('构造柱马牙槎')
  await staff.misses('下发整改通知')
})

const lease = 'workBenchOnSite/pages/lease'

async function atSchool() {
  const staff = await signIn('staff')
  return {
    staff,
    chooseContract: async () => {
      await staff.choose({ 项目名称: '云溪区第二实验小学', 采购合同: '塔吊租赁合同' })
      await staff.sees('力合机械租赁有限公司')
    },
    submit: async () => {
      await staff.tap('提交审批')
      await staff.toast('操作成功')
    },
  }
}

test('a leased machine arrives, runs and leaves', async () => {
  const { staff, chooseContract, submit } = await atSchool()
  await staff.open(`${lease}/register/index`)
  await staff.tap('新增')
  await chooseContract()
  await staff.tap('添加行')
  await staff.tap('1')
  await staff.fill('设备名称', '25吨汽车吊')
  await staff.fill('计价单位', '台班')
  await staff.fill('单价（元）', '1200.5')
  await staff.fill('设备编号', 'QC-01')
  await staff.chooseDay('进场日期')
  await staff.tap('确认')
  await submit()
  await approve(`${lease}/register/index`, '审批中')

  await staff.open(`${lease}/inout/index`)
  await staff.tap('25吨汽车吊')
  await staff.tap('运行')
  await staff.tap('请选择起止时间')
  await staff.tap(String(new Date().getDate()))
  await staff.tap('开始')
  await staff.tap('确认')
  await staff.fill('运行量', '3')
  await staff.tap('确认')
  await staff.sees('3601.50')
  await staff.tap('退场')
  await staff.tap('确认')
  await staff.toast('退场成功')
  const buttons = staff.page.getByRole('button', { name: /^(运行|退场)$/ })
  await expect.poll(() => buttons.count()).toBe(0)
})

test('the runs of a machine are settled, and paid for by its project', async () => {
  const { staff, chooseContract, submit } = await atSchool()
  await staff.open(`${lease}/clearing/index`)
  await staff.tap('新增')
  await staff.fill('主题', '塔吊半月租金')
  await chooseContract()
  await staff.chooseDay('结算日期')
  await staff.pick('进出场明细选择', 'QTZ80塔式起重机')
  await staff.tap('QTZ80塔式起重机')
  await staff.fill('本次结算量', '0.5')
  await staff.tap('确认')
  await staff.sees('24000.00')
  await submit()
  await approve(`${lease}/clearing/index`, '塔吊半月租金')

  const payments = 'workFinance/pages/projectPay/index'
  await staff.open(payments)
  await staff.tap('新增')
  await staff.pick('请选择项目名称', '云溪区第二实验小学')
  await staff.tap('源单类型')
  await staff.tap('租赁结算')
  await staff.pick('请选择关联源单', '塔吊半月租金')
  await staff.pick('请选择付款对象', '力合机械租赁有限公司')
  await staff.pick('请选择款项类型', '机械费')
  await staff.pick('请选择支付方式', '银行转账')
  await staff.fill('申请金额(元)', '24000.01')
  await staff.tap('提交审批')
  await staff.toast('该源单只剩24000.00元可申请付款')
  await staff.fill('申请金额(元)', '24000.00')
  await submit()
  const title = '云溪区第二实验小学_24000.00_李晓峰'
  await approve(payments, title)
  await staff.tap(title)
  await staff.tap('塔吊半月租金')
  await staff.sees('租赁结算详情')
})
