import { test } from 'vitest'
import { approve, signIn } from './app'

test('the progress of a task is reported, and counts for the task once it is approved', async () => {
  const staff = await signIn('staff')
  const openTasks = async () => {
    await staff.open('workBenchProgress/pages/progress-write/index')
    await staff.tap('临江新城三期安置房')
    await staff.tap('一键展开')
  }
  await openTasks()
  // The task only loads after its progress has been typed.
  let arrive = () => {}
  const typed = new Promise<void>(done => {
    arrive = done
  })
  await staff.page.route('**/progress/son/look/*', route => typed.then(() => route.continue()), { times: 1 })
  await staff.tap('进度填报', '2#楼主体结构')
  await staff.tap('填报信息')
  await staff.fill('填报当前进度%', '120')
  arrive()
  await staff.sees('40')
  await staff.tap('提交审批')
  await staff.toast('填报当前进度%不能大于100')
  await staff.fill('填报当前进度%', '63')
  await staff.tap('提交审批')
  await staff.toast('操作成功')
  await approve('subPages/pages/home/not_todo', '2#楼主体结构')
  await openTasks()
  await staff.sees('63%')
})
