import { definePickers, picker } from '@/records/definePicker'
import type { Amount, Filed, Id } from '@/records/family'
import { company } from '@/records/texts'
import { optionsOf } from '@/utils/labels'
import { approvedOfProject } from '../bills'

interface EnrollMoney extends Filed {
  title: string
  project_name: string
  close_time: string
  pay_money: Amount
  payer_name: string
  pay_status: number
  pay_time: string
  supplier: Id
}

export default definePickers({
  index: picker<EnrollMoney>({
    title: '报名费缴纳选择',
    event: 'choose-enroll-money',
    url: '/tender/enroll/money/list',
    shown: 'title',
    card: {
      rows: [
        { 项目名称: 'project_name' },
        { 费用截止日期: 'close_time' },
        { '缴纳金额（元）': 'pay_money' },
        { 付款对象: 'payer_name' },
        { 支付状态: 'pay_status', 支付日期: 'pay_time' },
        { 申请人: 'creator_name', 登记时间: 'createtime' },
        { 所属公司: company },
      ],
    },
    fields: { pay_status: { options: optionsOf(['未支付', '已支付']) }, supplier: { from: 'supplier' } },
    search: 'tender_enroll_money',
    ...approvedOfProject,
  }),
})
