import { defineRecord } from '@/records/defineRecord'
import type { Filed, Id } from '@/records/record'
import { approvalBadge, approved, stateField } from '@/records/states'
import { educationOptions, labelOf, recruitNeedTypeOptions, recruitStatusBadges } from '@/utils/labels'

interface Recruitment extends Filed {
  need_sum: Id
  need_type: number
  education_limit: number
  age_limit: string
  specialty_limit: string
  reach_time: string
  recruit_cause: string
  recruit_status: number
}

const api = '/oawork/recruit'
const state = stateField('recruit_status', recruitStatusBadges)

export default defineRecord<Recruitment>({
  marking: 'talents_recruit',
  name: '人才招聘',
  api,
  right: 'personnel/talents',
  titles: { list: '人才招聘' },

  fields: {
    need_type: { options: recruitNeedTypeOptions },
    education_limit: { options: educationOptions },
    recruit_status: state,
    createtime: { range: ['reach_time_start', 'reach_time_end'] },
  },

  card: {
    title: ({ department_name, need_sum, need_type, education_limit }) =>
      [
        department_name,
        `${need_sum}人`,
        labelOf(recruitNeedTypeOptions, need_type),
        labelOf(educationOptions, education_limit),
      ].join('_'),
    badge: approvalBadge,
    tags: ['recruit_status'],
    rows: [
      { 年龄限制: 'age_limit', 期望到岗时间: 'reach_time' },
      { 专业要求: 'specialty_limit' },
      { 招聘原因: 'recruit_cause' },
      { '': ({ creator_name }) => `${creator_name}【申请人】` },
    ],
  },

  list: {
    actions: [
      {
        text: '状态变更',
        color: '#f89207',
        right: 'allDel',
        when: approved(),
        asks: {
          url: `${api}/status`,
          fields: {
            recruit_status: { title: '状态', kind: 'radio', options: state.options },
          },
          buttons: ['保存', '关闭'],
          sends: ({ id }, { recruit_status: status }) => {
            if (status === '') throw { msg: '请先选中状态' }
            return { id, status }
          },
          done: '变更成功',
        },
      },
    ],
  },

  form: { approval: 'always' },
})
