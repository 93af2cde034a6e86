import { definePickers, picker } from '@/records/definePicker'
import type { Filed, Id } from '@/records/family'
import { company } from '@/records/texts'
import { enrollReceiveStatusOptions } from '@/utils/labels'

interface EnrollReceive extends Filed {
  title: string
  tender_id: Id
  project_name: string
  payer_unit: Id
  payer_unit_name: string
  pay_type_name: string
  arrive_time: string
  creator: Id
  funds_type: Id
  status: number
}

export default definePickers({
  index: picker<EnrollReceive>({
    title: '报名费收取选择',
    event: 'choose-enroll-receive',
    url: '/tender/enroll/receive/list',
    shown: 'title',
    card: {
      rows: [
        { 关联项目: 'project_name' },
        { 付款方: 'payer_unit_name' },
        { 到账方式: 'pay_type_name', 到账日期: 'arrive_time' },
        { 经办人: 'creator_name' },
        { 所属公司: company },
        { 登记日期: 'createtime' },
      ],
    },
    fields: {
      status: { options: enrollReceiveStatusOptions },
      creator: { from: 'staff' },
      funds_type: { from: 'funds_type' },
      tender_id: { from: 'tender_project' },
      payer_unit: { from: 'joint_unit' },
    },
    search: 'tender_enroll_receive',
    without: ['project_id', 'approve_status'],
    preset: ({ project_id }) => ({ tender_id: project_id }),
  }),
})
