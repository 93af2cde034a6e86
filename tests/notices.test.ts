import { expect, test } from 'vitest'
import { signIn } from './app'

test('a notice is drafted for a department, published, and read from the home tab', async () => {
  const [admin, staff] = await Promise.all([signIn('admin'), signIn('staff')])
  await admin.open('workBenchOawork/pages/inform/index')
  await admin.tap('新增')
  await admin.fill('标题', '周五停电检修')
  await admin.tap('请输入通知内容')
  await admin.page.locator('.ql-editor').fill('请提前保存资料')
  await admin.tap('确认')
  await admin.tap('部门')
  await admin.tap('发布')
  await admin.toast('请选择通知对象的范围')
  await admin.choose({ 对象范围: '工程管理部' })
  await admin.sees('工程管理部')
  await admin.tap('保存草稿')
  await admin.tap('周五停电检修')

  await staff.open()
  await staff.sees('关于假期值班安排的通知')
  await staff.misses('周五停电检修')

  // The draft has kept the department.
  await admin.tap('编辑')
  await admin.tap('发布')
  await admin.misses('保存草稿')

  await staff.open()
  await staff.page.getByText('周五停电检修').tap()
  await staff.sees('请提前保存资料')
  await staff.misses('编辑')
})

test('a table that another client has put into a notice stays until the user removes it', async () => {
  const admin = await signIn('admin')
  const { page } = admin
  const table = '<table class="plan"><tbody><tr><td>周一  王强</td></tr></tbody></table>'
  const written = `<p>值班表</p>\n${table}`
  await page.route(/inform\/look/, async route => {
    const response = await route.fetch()
    const answer = await response.json()
    await route.fulfill({ response, json: { ...answer, data: { ...answer.data, content: written } } })
  })
  /** The content that the form sends after `work` in the editor. */
  const sent = async (work: () => Promise<unknown>) => {
    await admin.open('workBenchOawork/pages/inform/index')
    for (const step of ['关于假期值班安排的通知', '编辑']) await admin.tap(step)
    await page.locator('.html-input').tap()
    await page.locator('text-piece').waitFor()
    await work()
    await admin.tap('确认')
    const request = page.waitForRequest(/inform\/edit/)
    await admin.tap('发布')
    return (await request).postDataJSON().content
  }
  const tapTable = () => page.locator('text-piece').tap()
  const paste = (html: string) =>
    page.locator('.ql-editor').evaluate((editor, html) => {
      const clipboardData = new DataTransfer()
      clipboardData.setData('text/html', html)
      editor.dispatchEvent(new ClipboardEvent('paste', { clipboardData, cancelable: true }))
    }, html)

  expect(await sent(async () => {})).toBe(written)
  expect(await sent(() => tapTable().then(() => page.keyboard.type('早班')))).toBe(`${written}<p>早班</p>`)
  expect(await sent(() => tapTable().then(() => page.keyboard.press('Backspace')))).toBe(
    '<p>值班表</p>\n<p><br></p>',
  )
  const harm =
    '<table onclick="steal()"><tbody><tr><td>1</td><td>2</td></tr></tbody></table><text-piece data-html="<img onerror=steal()>">2</text-piece>'
  expect(await sent(() => tapTable().then(() => paste(harm)))).toBe(
    `${written}<table><tbody><tr><td>1</td><td>2</td></tr></tbody></table><p>2</p>`,
  )
})
