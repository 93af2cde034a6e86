import { test } from 'vitest'
import { signIn } from './app'

test('a letter of guarantee for a tender is found by its project, paid and returned', async () => {
  const staff = await signIn('staff')
  await staff.open('workFinance/pages/marginLetter/index')
  await staff.tap('筛选')
  await staff.choose({ 项目名称: '临江市人民医院住院楼扩建' })
  await staff.tap('筛选')
  const title = '临江市人民医院住院楼扩建_临江市人民医院_600000.00_李晓峰'
  for (const [action, account, subject, status] of [
    ['支付', '请选择支付账户', '投标费', '已支付'],
    ['退回', '请选择退回账户', '保证金', '已退回'],
  ] as const) {
    await staff.tap(title)
    await staff.tap(action)
    await staff.choose({ 款项类型: subject })
    await staff.tap(account)
    await staff.tap('集团基本户')
    await staff.tap('确定')
    await staff.chooseDay('交易日期')
    await staff.tap('提交')
    await staff.toast('操作成功')
    await staff.sees(status)
  }
  await staff.tap(title)
  await staff.sees('退回信息')
})
