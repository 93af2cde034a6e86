import { expect, test } from 'vitest'
import { signIn } from './app'

const file = { name: '排水平面图.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') }

test('a project is commented, signed and handed over to a colleague, who approves it', async () => {
  const project = '新城大道雨污分流改造'
  const manager = await signIn('manager')
  const { page } = manager
  await manager.tap('项目')
  await manager.tap(project)
  await manager.tap('评论')
  await manager.fill('内容', '请补充排水平面图')
  const chooser = page.waitForEvent('filechooser')
  await manager.tap('上传文件')
  await (await chooser).setFiles([file, { ...file, name: '说明.pdf' }])
  await manager.sees('说明.pdf')
  await manager.tap('确认')
  await manager.sees('请补充排水平面图')

  await manager.tap('审批')
  await manager.tap('转交')
  await manager.tap('请选择')
  await manager.tap('筛选')
  await manager.fill('员工姓名', '陈志远')
  await manager.tap('筛选')
  await manager.tap('陈志远')
  await manager.tap('确定(1/1)')
  await manager.tap('签字')
  await page.mouse.move(80, 300)
  await page.mouse.down()
  await page.mouse.move(260, 380, { steps: 8 })
  await page.mouse.up()
  await manager.tap('保存')
  await manager.tap('确认转交')
  await manager.toast('操作成功')

  const director = await signIn('director')
  await director.tap('项目')
  await director.tap(project)
  await director.sees('转交')
  await director.sees('签字：')
  await director.tap('审批')
  await director.tap('确认同意')
  await director.sees('项目管理')
})

test('rejecting and sending back show in the history', async () => {
  const staff = await signIn('staff')
  const manager = await signIn('manager')
  const decide = async (project: string, tab: string) => {
    await manager.open('pages/tabbar/project')
    await manager.tap(project)
    await manager.tap('审批')
    await manager.tap(tab)
    await manager.tap(`确认${tab}`)
    await manager.toast('操作成功')
  }
  await decide('澄湖置业售楼中心装饰', '驳回')
  await decide('云溪区文体中心及配套地下停车场建设工程（含室外管网与景观）', '回退')

  await staff.tap('项目')
  await staff.tap('澄湖置业售楼中心装饰')
  await staff.sees('审批驳回')
  await staff.tap('返回')
  await staff.tap('云溪区文体中心及配套地下停车场建设工程（含室外管网与景观）')
  await staff.sees('审批退回')
})

test('an approver can switch to another tab of the record without losing what they have entered', async () => {
  const manager = await signIn('manager')
  await manager.open('workBenchOnSite/pages/material/clearing/index')
  await manager.tap('5层混凝土结算')
  await manager.tap('审批')
  await manager.tap('转交')
  await manager.fill('备注', '请核对入库数量')
  await manager.tap('关闭')
  await manager.tap('项目付款明细')
  await manager.misses('审批')
  await manager.tap('基础信息')
  await manager.tap('审批')
  await manager.sees('确认转交')
  expect(await manager.page.getByLabel('备注').inputValue()).toBe('请核对入库数量')
})
