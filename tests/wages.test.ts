import { expect, test } from 'vitest'
import { approve, signIn } from './app'

const pages = 'workBenchLabourservice/pages'

async function start() {
  const staff = await signIn('staff')
  return {
    staff,
    add: async (list: string) => {
      await staff.open(`${pages}/${list}/index`)
      await staff.tap('新增')
    },
    chooseTeam: () => staff.choose({ 项目名称: '云溪区第二实验小学', 关联班组: '木工二班' }),
    save: async (button = '提交') => {
      await staff.tap(button)
      await staff.toast('操作成功')
    },
  }
}

test('a team is created, and assigned to a project with its workers', async () => {
  const { staff, add, save } = await start()
  await add('team')
  await staff.fill('班组名称', '防洪堤班组')
  await staff.pick('请选择班组负责人', '袁磊 男')
  await staff.fill('联系电话', '13700060002')
  await staff.pick('工人信息', '郑海涛', '何春燕')
  await save()

  await add('project_team')
  await staff.pick('请选择项目名称', '云溪河防洪堤加固')
  await staff.pick('班组导入', '防洪堤班组')
  await save()
  await add('project_roster')
  await staff.pick('请选择项目名称', '云溪河防洪堤加固')
  await staff.pick('项目班组', '防洪堤班组')
  await staff.sees('何春燕')
  await save()
})

test('day work, overtime and piecework are registered', async () => {
  const { staff, add, chooseTeam, save } = await start()
  await add('register')
  await staff.fill('用工事由', '三层模板安装')
  await chooseTeam()
  await staff.chooseDay('用工登记日期')
  await staff.tap('工人记工')
  await staff.pick('项目花名册', '吴根生', '赵永刚')
  await staff.tap('吴根生')
  await staff.tap('一个工')
  await staff.tap('选小时')
  await staff.sees('0小时')
  // The keypad accepts fast taps.
  await staff.doubleTap('1', '1小时')
  await staff.sees('11小时')
  await staff.doubleTap('删除', '1小时')
  for (const key of ['2', '.', '.', '确认']) await staff.tap(key)
  await staff.toast('请输入格式正确的数字')
  for (const key of ['删除', '5', '确认']) await staff.tap(key)
  await staff.misses('选小时')
  await staff.sees('525.00 元')
  await staff.tap('确认')
  await staff.tap('赵永刚')
  await staff.tap('工量')
  await staff.pick('请选择分项名称', '模板安装')
  await staff.fill('工程量', '12.5')
  await staff.sees('575.00 元')
  // The table behind the sheet is updated, too.
  await staff.page.getByRole('cell', { name: '575.00' }).first().waitFor()
  await staff.fill('工程量', '-1.5')
  await staff.tap('确认')
  await staff.tap('提交审批')
  await staff.toast('赵永刚的工程量：不能小于0')
  await staff.tap('赵永刚')
  await staff.fill('工程量', '1.5')
  await staff.sees('69.00 元')
  await staff.tap('确认')
  await save('提交审批')
  await approve(`${pages}/register/index`, '三层模板安装')
  await staff.tap('三层模板安装')
  await staff.page.getByRole('button', { name: '木工二班' }).tap()
  await staff.tap('关联项目')
  await staff.sees('36447.00')
})

test('a worker is paid in two parts', async () => {
  const { staff, add, chooseTeam, save } = await start()
  await add('payment')
  await staff.fill('付款主题', '三层模板工资')
  await staff.chooseDay('申请日期')
  await chooseTeam()
  await staff.tap('付款明细')
  await staff.pick('项目花名册', '刘建设')
  await staff.sees('13593.00')
  await staff.tap('刘建设')
  await staff.fill('本次付款申请金额(元)', '525')
  await staff.tap('确认')
  await save('提交审批')
  await approve(`${pages}/payment/index`, '三层模板工资')

  await staff.open(`${pages}/payment/index`)
  await staff.tap('三层模板工资')
  for (const part of ['500', '25']) {
    await staff.tap('支付')
    await staff.pick('请选择款项类型', '人工费')
    await staff.pick('请选择支付方式', '银行转账')
    await staff.pick('请选择支付账户', '工程款专户')
    await staff.chooseDay('支付日期')
    await staff.tap('刘建设')
    await staff.fill('本次支付金额(元)', part)
    await staff.tap('确认')
    await save()
    await staff.sees('劳务付款详情')
  }
  const pay = staff.page.getByRole('button', { name: '支付', exact: true })
  await expect.poll(() => pay.count()).toBe(0)
  await staff.page.getByRole('button', { name: '木工二班' }).tap()
  await staff.tap('关联项目')
  await staff.sees('525.00')
  await staff.open(`${pages}/roster/index`)
  await staff.tap('刘建设 男 35')
  await staff.tap('关联项目')
  for (const sum of ['13593.00', '525.00', '13068.00']) await staff.sees(sum)
})
