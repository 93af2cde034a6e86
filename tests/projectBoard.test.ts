import { expect, test } from 'vitest'
import { signIn } from './app'

type Phone = Awaited<ReturnType<typeof signIn>>

async function openBoard(phone: Phone, project: string) {
  await phone.tap('项目')
  const cards = phone.page.locator('[data-card]')
  // Older projects load when the user scrolls near the end of the list.
  await expect
    .poll(async () => {
      await cards.last().scrollIntoViewIfNeeded()
      return cards.filter({ hasText: project }).count()
    })
    .toBe(1)
  await phone.tap(project)
}

test('the figures of a project agree with the lists behind them', async () => {
  const phone = await signIn('staff')
  const { page } = phone
  await openBoard(phone, '临江新城三期安置房')
  const figure = (name: string) => page.getByText(name).locator('b')
  await expect.poll(() => figure('收票').textContent()).toMatch(/\d元$/)
  const [received, paid, invoiced] = await Promise.all(
    ['累计收款/元', '累计拨款/元', '收票'].map(async name =>
      Number.parseFloat((await figure(name).textContent()) ?? ''),
    ),
  )

  const listed = async (amount: string) => {
    const cards = await page.locator('[data-card]').allTextContents()
    const amounts = cards.map(text => Number(new RegExp(`${amount}：([\\d.]+)元`).exec(text)?.[1] ?? 0))
    return amounts.reduce((sum, amount) => sum + amount, 0)
  }
  await phone.tap('财务报表')
  await expect.poll(() => listed('交易金额')).toBe(received)
  await phone.tap('类别')
  await page.getByRole('tab', { name: '收款' }).tap()
  await phone.tap('付款')
  await phone.tap('确认')
  await expect.poll(() => listed('交易金额')).toBe(paid)
  await phone.tap('票据明细')
  await phone.tap('收票记录')
  await expect.poll(() => listed('收票金额')).toBe(invoiced)
})

test('a contract is approved, and people are added to the site, from the board', async () => {
  const phone = await signIn('manager')
  await openBoard(phone, '澄湖公馆二标段')
  await phone.tap('过程管理')
  await phone.tap('澄湖公馆二标段施工总承包合同')
  await phone.tap('审批')
  await phone.tap('确认同意')
  await phone.toast('操作成功')

  await phone.sees('过程类别')
  await phone.tap('更多信息')
  await phone.tap('现场人员')
  await phone.tap('新增')
  await phone.tap('请选择人员')
  await phone.tap('董洁 女')
  await phone.tap('袁磊 男')
  await phone.page.getByRole('button', { name: '确定(2' }).tap()
  await phone.tap('确认')
  await phone.misses('新增现场人员')
  await phone.swipe('袁磊')
  await phone.tap('删除', '袁磊')
  await phone.tap('确认')
  await phone.misses('袁磊')
  await phone.sees('董洁')
})

const choose = (phone: Phone, type: string) =>
  phone.page.getByRole('button', { name: type, exact: true }).tap()

async function addFile(phone: Phone, name: string) {
  await phone.tap('新增')
  await phone.tap('请选择文件类型')
  await choose(phone, '施工图纸')
  await phone.upload(name)
  await phone.tap('确认')
  await phone.sees(name)
}
async function changeType(phone: Phone, name: string) {
  await phone.tap(name)
  await phone.tap('修改')
  await choose(phone, '文件类型 施工图纸')
  await choose(phone, '竣工资料')
  await phone.tap('确认')
}

test('no files are lost when two users change the files of a project at once', async () => {
  const [staff, manager] = await Promise.all([signIn('staff'), signIn('manager')])
  for (const phone of [staff, manager]) {
    await openBoard(phone, '云溪区第二实验小学')
    await phone.tap('资料库')
  }
  await addFile(staff, '平面图.pdf')
  await addFile(staff, '立面图.pdf')
  await addFile(manager, '剖面图.pdf')

  await staff.tap('平面图.pdf')
  await staff.tap('删除')
  await staff.tap('确认')
  await staff.toast('删除成功')
  await staff.sees('剖面图.pdf')
  await changeType(manager, '平面图.pdf')
  await manager.toast('文件已被删除')
  await manager.tap('取消')
  await manager.misses('平面图.pdf')
  await changeType(manager, '立面图.pdf')
  await manager.toast('修改成功')
  await manager.sees('剖面图.pdf')
})
