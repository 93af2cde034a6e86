import { test } from 'vitest'
import { approve, signIn } from './app'

test('a salary sheet is calculated, approved, paid, confirmed by the employee, and found in the ledger', async () => {
  const staff = await signIn('staff')
  const list = 'workBenchOawork/pages/staffSalary/index'
  await staff.open(list)
  await staff.tap('新增')
  await staff.tap('所属公司')
  await staff.tap('澜岳建设集团有限公司')
  await staff.tap('确认')
  await staff.tap('请选择工资年份')
  await staff.tap(`${new Date().getFullYear()}年`)
  await staff.tap('请选择工资月份')
  await staff.tap('五月')
  await staff.chooseDay('计划发放日期')
  await staff.tap('从员工中选择')
  await staff.tap('筛选')
  await staff.fill('员工姓名', '李晓峰')
  await staff.tap('筛选')
  await staff.sees('共计 1 条数据')
  await staff.tap('李晓峰 男')
  await staff.tap('确定(1/1)')

  await staff.tap('李晓峰')
  for (const [part, amount] of Object.entries({
    基本工资: '500',
    加班费: '30.5',
    绩效: '80',
    奖金: '20',
    保险: '45.25',
  }))
    await staff.fill(part, amount)
  await staff.tap('确认')
  await staff.sees('610.50')
  await staff.sees('585.25')
  await staff.tap('提交审批')
  await staff.toast('操作成功')
  const year = new Date().getFullYear()
  await approve(list, `${year}年5月实付合计585.25元`)

  const admin = await signIn('admin')
  await admin.open('workFinance/pages/salaryClearing/index')
  await admin.tap(`${year}-5_585.25元_发薪人数-1人`)
  await admin.tap('工资结算')
  await admin.chooseDay('发放时间')
  await admin.choose({ 支付账户: '集团基本户' })
  await admin.tap('提交')
  await admin.toast('操作成功')
  await admin.sees('已发放')

  await staff.open('subPages/pages/home/not_msg')
  await staff.tap(`请确认工资条：${year}年5月工资表`)
  await staff.tap('确认无误')
  await staff.sees('已确认')

  await staff.open('workFinance/pages/trade/index')
  await staff.tap('-585.25(元)')
  await staff.sees('工资表登记详情')
  await staff.sees('585.25元')
})
