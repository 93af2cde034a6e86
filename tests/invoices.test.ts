import { test } from 'vitest'
import { approve, signIn } from './app'

const list = 'workFinance/pages/invoiceOpen/index'
const picture = 'public/static/sign/hand-sign.png'

test('an invoice is requested, approved, and registered from its picture', async () => {
  const staff = await signIn('staff')
  await staff.open(list)
  await staff.tap('新增')
  await staff.choose({ 项目名称: '云溪区第二实验小学' })
  await staff.sees('65070000.00')
  await staff.fill('开票申请金额(元)', '1243')
  await staff.choose({ 抬头: '云溪区教育局' })
  await staff.tap('提交审批')
  const title = '增值税专用发票_云溪区教育局_1243.00'
  await staff.sees(title)

  await approve(list, title)

  const admin = await signIn('admin')
  await admin.open(list)
  await admin.tap(title)
  await admin.tap('开票登记')
  await admin.tap('添加一行')
  await admin.fill('价税合计(元)', '114.13')
  await admin.tap('请选择税率')
  await admin.tap('13')
  await admin.tap('确认')
  await admin.tap('发票识别上传')
  const chooser = admin.page.waitForEvent('filechooser')
  await admin.tap('选择发票图片')
  await (await chooser).setFiles(picture)
  await admin.sees('文件预览')
  const total = admin.page.getByLabel('价税合计(元)', { exact: true }).filter({ visible: true })
  await total.fill('1129.99')
  await admin.tap('税额(元)')
  await admin.tap('确认')
  await admin.tap('1129.99')
  await admin.fill('备注', '已核对')
  await admin.tap('确认')
  await admin.tap('提交')
  await admin.toast('操作成功')
  await admin.sees('已开')
  await admin.tap(title)
  await admin.sees('13.13')
  await admin.sees('已核对')
  await admin.sees('1000.00')
})
