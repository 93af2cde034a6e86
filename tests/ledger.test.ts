import { test } from 'vitest'
import { approve, signIn } from './app'

const pages = 'workFinance/pages'

test('expected money arrives, a deposit is returned, and the ledger links to both', async () => {
  const staff = await signIn('staff')
  await staff.open(`${pages}/receivableReceipt/index`)
  await staff.tap('临江新城三期安置房_临江新城投资开发有限公司_6200000.00_刘婷')
  await staff.tap('确认到账')
  await staff.choose({ 到账账户: '工程款专户' })
  await staff.tap('提交')
  await staff.toast('操作成功')

  const refunds = `${pages}/marginReturn/index`
  await staff.open(refunds)
  await staff.tap('新增')
  const deposit = '临江新城三期安置房_众匠建筑劳务有限公司_200000.00_刘婷'
  await staff.choose({ 关联保证金收取: deposit, 到账方式: '银行转账' })
  await staff.fill('返还金额(元)', '120000.01')
  await staff.tap('提交审批')
  await staff.toast('操作成功')
  const refund = '临江新城三期安置房_众匠建筑劳务有限公司_120000.01_李晓峰'
  await approve(refunds, refund)
  await staff.tap(refund)
  await staff.tap('支付')
  await staff.choose({ 款项类型: '保证金支出', 支付账户: '工程款专户' })
  await staff.chooseDay('交易日期')
  await staff.tap('提交')
  await staff.toast('操作成功')

  await staff.open(`${pages}/trade/index`)
  await staff.tap('-120000.01(元)')
  await staff.sees('保证金返还详情')
  await staff.sees('支付信息')
  await staff.open(`${pages}/trade/index`)
  await staff.tap('6200000.00(元)')
  await staff.sees('项目收款详情')
  await staff.sees('临江新城三期安置房施工总承包合同')
})
