import { getFirmTree } from '@/api'
import { defineRecord } from '@/records/defineRecord'
import type { Filed } from '@/records/record'
import { loadFields, ownFields } from '@/records/shown/pageFields'
import { noticeTargetLabels, optionsOf } from '@/utils/labels'
import { setPidOptions } from '@/utils/trees'

export interface Notice extends Filed {
  title: string
  content: string
  notice_type: number
  notice_object: string
  notice_mode: number
  notice_time: string
}

export default defineRecord<Notice>({
  marking: 'inform_notice',
  name: '通知公告',
  api: '/oawork/inform',
  right: 'personnel/inform',

  times: ['notice_time'],
  fields: {
    notice_type: { options: optionsOf(noticeTargetLabels), clears: ['notice_object'] },
    notice_object: {
      options: async () => setPidOptions((await getFirmTree({ structure: 0, firm_id: '', status: 1 })).data),
    },
    notice_mode: { clears: ['notice_time'] },
    createtime: { range: ['createtime_start', 'createtime_end'] },
  },

  rules: ({ notice_mode }) => ({ notice_time: Number(notice_mode) ? undefined : 'hidden' }),

  card: {
    title: 'title',
    rows: [
      { 发布人: 'creator_name', 通知对象: 'notice_type' },
      { 通知时间: notice => notice.notice_time || undefined },
      { 发布时间: 'createtime' },
      { 所属公司: 'firm_name' },
    ],
  },

  list: { deletes: 'flagged' },

  form: {
    /** Adds `notice_time` after `notice_mode`, because the server's settings may lack it. */
    fields: async () => {
      const time = ownFields({ notice_time: { title: '通知时间', kind: 'dateTimePicker' } })
      const fields = (await loadFields('inform_notice')).filter(({ name }) => name !== 'notice_time')
      return fields.flatMap(field => (field.name === 'notice_mode' ? [field, ...time] : field))
    },
  },
})
