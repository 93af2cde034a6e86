import { test } from 'vitest'
import { approve, signIn } from './app'

const pages = 'workFinance/pages'

test('a claim first settles the open part of an advance, and only the difference is paid out', async () => {
  const staff = await signIn('staff')
  await staff.open(`${pages}/projectReimbursePay/index`)
  await staff.tap('新增')
  await staff.choose({ 款项类型: '现场经费', 支付方式: '银行转账', 项目名称: '滨河路道路提升改造' })
  await staff.tap('添加一行')
  await staff.fill('报销内容', '工地电费')
  await staff.fill('金额(元)', '1300.50')
  await staff.chooseDay('发生日期')
  await staff.tap('确认')
  await staff.tap('备用金')
  await staff.choose({ 关联备用金: '滨河路道路提升改造_6000.00_工资卡_李晓峰' })
  await staff.sees('600.00')
  await staff.fill('本次抵用金额(元)', '1200')
  await staff.tap('提交审批')
  await staff.toast('本次抵用金额(元)最多600.00')
  await staff.tap('保存草稿')
  await staff.toast('操作成功')
  const claim = '滨河路道路提升改造_李晓峰_700.50_李晓峰'
  await staff.tap(claim)
  await staff.tap('编辑')
  await staff.sees('剩余待还款金额')
  await staff.tap('提交审批')
  await staff.sees('审批中')
  await approve(`${pages}/projectReimbursePay/index`, claim)

  await staff.open(`${pages}/projectReimbursePay/index`)
  await staff.tap(claim)
  await staff.tap('支付')
  await staff.fill('本次支付金额(元)', '700.50')
  await staff.choose({ 支付账户: '集团基本户' })
  await staff.chooseDay('交易日期')
  await staff.tap('提交')
  await staff.toast('操作成功')
  await staff.sees('已完成支付')
})

test('the arrival of a repayment is confirmed', async () => {
  const staff = await signIn('staff')
  await staff.open(`${pages}/imprestRefund/index`)
  await staff.tap('未还款_400.00(元)')
  await staff.tap('确认到账')
  await staff.chooseDay('到账日期')
  await staff.tap('提交')
  await staff.toast('操作成功')
  await staff.misses('未还款_400.00(元)')
  await staff.sees('李晓峰_')
})
