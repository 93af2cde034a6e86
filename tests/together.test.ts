import { expect, test } from 'vitest'
import { approve, signIn } from './app'

/* Several users work on the same records at once, over a slow network that loses answers. */

const list = 'workFinance/pages/everydayPay/index'
type Phone = Awaited<ReturnType<typeof signIn>>

/** The server handles the next call of this path, but its answer gets lost. */
async function loseAnswer({ page }: Phone, path: string) {
  const lose = (route: Parameters<Parameters<typeof page.route>[1]>[0]) =>
    route.fetch().then(() => route.abort())
  await page.route(`**${path}`, lose, { times: 1 })
}
/** Taps a button, loses the answer of the server, and confirms the message about that. */
async function tapInVain(phone: Phone, button: string, path: string, noted = '确认') {
  await loseAnswer(phone, path)
  await phone.tap(button)
  await phone.sees('没有收到服务器的答复')
  await phone.tap(noted)
  expect(phone.errors.splice(0).join()).toContain('ERR_FAILED')
}

test('two users edit the same draft, and the input of both is kept', async () => {
  const title = '畅流管道工程有限公司_3200.00_李晓峰'
  const [one, other] = [await signIn('staff'), await signIn('staff')]
  for (const phone of [one, other]) {
    await phone.open(list)
    await phone.tap(title)
    await phone.sees('编辑')
    await phone.page.route('**/look/*', route => setTimeout(() => route.continue(), 600), { times: 1 })
    // The form shows long after the tap. The second tap must not submit it.
    await phone.doubleTap('编辑', '提交审批')
  }
  await other.fill('申请金额(元)', '3300')
  await other.tap('保存草稿')
  await other.toast('操作成功')

  await one.fill('备注', '含安装费')
  await one.tap('提交审批')
  await one.sees('「申请金额(元)」已换成最新内容')
  await one.tap('确认')
  expect(await one.page.getByRole('textbox', { name: '申请金额(元)' }).inputValue()).toBe('3300.00')
  // The user checks whether it was saved, and comes back to the unchanged form.
  await tapInVain(one, '提交审批', '/everyday_pay/edit', '查看')
  await one.sees('筛选')
  await one.page.goBack()
  expect(await one.page.getByLabel('备注').inputValue()).toBe('含安装费')
  await one.tap('提交审批')
  await one.toast('该记录已提交审批')
  await one.sees('审批中')
  await one.sees('3300.00')
  await one.sees('含安装费')
})

test('a payment is approved and made once, despite double taps, going back early and lost answers', async () => {
  const title = '文汇办公用品经营部_1860.50_李晓峰'
  await approve(list, title, ['manager'])
  const director = await signIn('director')
  await director.open(list)
  await director.tap(title)
  // The second tap comes when the sheet is already open, and must not approve.
  await director.doubleTap('审批', '确认同意')
  await director.page.route('**/process/approve', route => setTimeout(() => route.continue(), 2000))
  await director.tap('确认同意')
  await director.sees('正在提交…')
  await director.page.goBack()
  await director.sees('正在提交…')
  await director.page.locator('[data-card]', { hasText: title }).getByText('审批通过').waitFor()

  const cashiers = [await signIn('admin'), await signIn('admin')] as const
  for (const cashier of cashiers) {
    await cashier.open(list)
    await cashier.tap(title)
    await cashier.tap('支付')
    await cashier.fill('本次支付金额(元)', '860.5')
    await cashier.pick('请选择支付账户', '集团基本户')
    await cashier.chooseDay('交易日期')
  }
  await tapInVain(cashiers[0], '提交', '/bills_pay/add')
  await cashiers[1].tap('提交')
  await cashiers[1].sees('未支付金额已变为1000.00元')
  await cashiers[1].tap('确认')
  for (const cashier of cashiers) {
    await cashier.sees('支付记录')
    await cashier.tap('支付')
    await cashier.sees('1000.00')
    await cashier.sees('请选择支付账户')
  }
})

test('two users correct a run of a machine, and the second one first sees the change of the other', async () => {
  const [one, other] = [await signIn('staff'), await signIn('admin')]
  const correct = async (phone: Phone, field: string, text: string) => {
    await phone.page.getByText('修改').first().tap()
    await phone.fill(field, text)
  }
  for (const phone of [one, other]) {
    await phone.open('workBenchOnSite/pages/lease/inout/index')
    await phone.tap('QTZ80塔式起重机')
    await phone.sees('记录明细')
  }
  await correct(one, '备注', '含加班')
  await correct(other, '运行量', '2.5')
  await other.tap('确认')
  await other.toast('操作成功')
  await one.tap('确认')
  await one.sees('请查看最新内容')
  await one.tap('确认')
  await one.sees('2.5')
  await correct(one, '备注', '含加班')
  await one.tap('确认')
  await one.sees('含加班')
  await one.sees('2.5')
})

test('saved changes show everywhere, even if the answer of the server was lost', async () => {
  const staff = await signIn('staff')
  await staff.open('workBenchOawork/pages/staff/overtime-form')
  for (const field of ['开始时间', '结束时间']) {
    await staff.tap(`请选择${field}`)
    await staff.tap('下一步')
    await staff.tap('确认')
    await staff.misses('下一步')
  }
  await staff.fill('加班时长(小时)', '5')
  await tapInVain(staff, '保存草稿', '/oawork/overtime/add', '查看')
  await staff.sees('李晓峰_工程管理部_5小时')

  await staff.open('pages/tabbar/mine')
  await staff.tap('编辑个人资料')
  await staff.fill('姓名', '李晓枫')
  await tapInVain(staff, '提交', '/admin/user/edit_info')
  await staff.tap('返回')
  await staff.sees('李晓枫')
})
