import { defineRecord } from '@/records/defineRecord'
import { company, type Filed, type Id } from '@/records/record'
import { enableStatusLabels, optionsOf } from '@/utils/labels'

interface Camera extends Filed {
  project_id: Id
  project_name: string
  camera_name: string
  device_serial: string
  status: Id
  remark: string
  attachment_id: string
  use_time: string
}

const project_id = { title: '关联项目', required: true } as const
const fields = {
  camera_name: { title: '所在位置', required: true },
  device_serial: { title: '设备序列号', required: true },
  status: {
    title: '状态',
    kind: 'radio',
    required: true,
    options: optionsOf(enableStatusLabels, String),
    value: '1',
  },
  remark: { title: '备注', kind: 'textarea' },
  attachment_id: { title: '附件', kind: 'CustomFileUpload' },
} as const

export default defineRecord<Camera>({
  marking: 'project_monitoring',
  name: '现场监控',
  api: '/wisdom/site/monitoring',
  calls: { deletes: 'nested' },
  right: 'projectManagement/construction/sceneVideo',

  fields: {
    project_id: { from: 'project' },
    use_time: { range: ['enroll_start_time', 'enroll_end_time'] },
  },

  card: {
    title: 'project_name',
    badge: { field: 'status', styles: { 1: ['启用', '#01AA3F'], 0: ['禁用', '#FF6B6B'] } },
    rows: [
      { 设备序列号: 'device_serial' },
      { 所在位置: 'camera_name' },
      { 申请人: 'creator_name' },
      { 登记时间: 'createtime' },
      { 所属公司: company },
    ],
  },

  list: {
    deletes: 'any',
    actions: [
      {
        text: '播放',
        color: '#2191ff',
        when: ({ status }) => Number(status) === 1,
        opens: 'workBenchProject/pages/site/video',
        query: ({ id }) => ({ id }),
      },
    ],
  },

  form: { fields: { project_id, ...fields } },
  detail: { applicant: false, fields: { project_id, creator_name: { title: '创建人' }, ...fields } },
})
