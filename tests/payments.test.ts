import { expect, test } from 'vitest'
import { approve, signIn } from './app'

const list = 'workFinance/pages/everydayPay/index'

test('an everyday payment is applied for, approved and paid in two parts', async () => {
  const staff = await signIn('staff')
  await staff.open(list)
  await staff.tap('新增')
  await staff.choose({ 付款对象: '鼎石混凝土有限公司', 款项类型: '办公费', 支付方式: '银行转账' })
  await staff.fill('申请金额(元)', '1500.50')
  await staff.tap('提交审批')
  await staff.toast('操作成功')
  const title = '鼎石混凝土有限公司_1500.50_李晓峰'
  await staff.sees(title)

  await approve(list, title)

  await staff.tap(title)
  for (const [amount, open] of [
    ['900', '600.50'],
    ['700', '0.00'],
  ] as const) {
    await staff.tap('支付')
    await staff.fill('本次支付金额(元)', amount)
    await staff.choose({ 支付账户: '集团基本户' })
    await staff.chooseDay('交易日期')
    await staff.tap('提交')
    await staff.toast('操作成功')
    await staff.sees(open)
  }
  await staff.sees('已完成支付')
  await staff.tap('支付记录')
  await staff.sees('日常付款支付列表')
  await staff.sees('600.50')
})

test('choices in a project payment fill other fields, and clear those that no longer fit', async () => {
  const staff = await signIn('staff')
  await staff.open('workFinance/pages/projectPay/form')
  await staff.tap('请选择关联源单')
  await staff.toast('请先选择项目')
  await staff.choose({ 采购合同: '塔吊租赁合同' })
  await staff.sees('云溪区第二实验小学')
  await staff.sees('864000.00')

  await staff.tap('源单类型')
  await staff.tap('租赁结算')
  await staff.choose({ 关联源单: '塔吊首期租金' })
  await staff.sees('力合机械租赁有限公司')
  await staff.tap('源单类型')
  await staff.tap('材料结算单')
  await staff.misses('塔吊首期租金')
  await staff.misses('力合机械租赁有限公司')

  await staff.tap('云溪区第二实验小学')
  await staff.tap('滨河路道路提升改造')
  await staff.tap('确定')
  await staff.misses('塔吊租赁合同')
  await staff.misses('864000.00')
})

test('a tap next to an amount or a short text puts the cursor at its end, a tap on its start before it', async () => {
  const staff = await signIn('staff')
  await staff.open('workFinance/pages/everydayPay/form')
  for (const [label, text] of [
    ['申请金额(元)', '15000'],
    ['用途说明', '办公用品'],
  ] as const) {
    const field = staff.page.getByLabel(label, { exact: true })
    await field.fill(text)
    const { x = 0, y = 0, width = 0 } = (await field.boundingBox()) ?? {}
    const length = await field.evaluate((element, text) => {
      const line = document.body.appendChild(document.createElement('span'))
      line.textContent = text
      line.style.font = getComputedStyle(element).font
      return line.getBoundingClientRect().width
    }, text)
    const start = x + width - length + 2
    for (const [place, result] of [
      [start, `7${text}`],
      [start - 50, `7${text}7`],
    ] as const) {
      await field.blur()
      await staff.page.touchscreen.tap(place, y + 11)
      await staff.page.keyboard.type('7')
      await expect.poll(() => field.inputValue()).toBe(result)
    }
  }
})
