import { defineForm } from '@/records/defineForm'
import { defineRecord, type RecordFamily } from '@/records/defineRecord'
import type { AnyRecord, Attachment, Filed, Id } from '@/records/record'
import { today } from '@/utils/dates'
import { recheckStatusOptions, rectifyStatusOptions } from '@/utils/labels'
import type { CheckItem, Inspection } from './inspection'

export type Kind = 'quality' | 'safety'

/** A problem on a construction site, how it was fixed, and the result of the recheck. */
export interface Problem {
  id?: Id
  /** The failed item of the inspection; 0 if the problem was added by hand. */
  quality_safety_item_id: Id
  inspect_name: string
  inspect_remark: string
  inspect_attachment_id: Id
  inspect_attachment_list: Attachment[]
  rectify_status?: number
  rectify_time?: string
  rectify_remark?: string
  rectify_attachment_list?: Attachment[]
  recheck_status?: number
  recheck_time?: string
  recheck_remark?: string
}
export interface Notice extends Filed {
  kind: Kind
  rectify_name: string
  project_id: Id
  quality_safety_id: Id
  rectify_time: string
  rectify_man: Id
  rectify_man_name: string
  rectify_status: number
  check_man: Id
  check_man_name: string
  recheck_status: number
  item: Problem[]
}

/** The two answers to a problem: how it was fixed, and the result of the recheck. */
export type Answer = 'rectify' | 'recheck'

export const repairStates = { 1: '未完成', 2: '已完成' }
export const checkStates = { 1: '不通过', 2: '已通过' }

/** Declares notices that ask for problems on a construction site to be fixed and rechecked. */
export const defineRectification = (kind: Kind, name: string) =>
  defineRecord<Notice>({
    marking: `${kind}_rectify`,
    name,
    api: `/project/${kind}/rectify`,
    right: `sceneMan/${kind}/rectify`,
    titles: { list: name, detail: `${name}查看` },
    computed: { kind: () => kind },

    fields: {
      project_id: { from: 'project' },
      rectify_time: { value: today },
      rectify_man: { self: true },
      rectify_status: { options: rectifyStatusOptions },
      check_man: { self: true },
      recheck_status: { options: recheckStatusOptions },
    },

    rules: notice => ({ project_id: notice.quality_safety_id ? 'fixed' : undefined }),

    card: {
      title: 'rectify_name',
      rows: [
        { 检查项目: 'project_id' },
        { 要求整改日期: 'rectify_time' },
        { 整改状态: 'rectify_status', 整改人: 'rectify_man_name' },
        { 复检状态: 'recheck_status', 复检人: 'check_man_name' },
        { 登记日期: 'createtime', 登记人: 'creator_name' },
        { 所属公司: 'firm_name' },
      ],
    },

    list: { deletes: 'flagged' },

    form: {
      lines: {
        item: {
          title: '需要整改的问题',
          columns: { '检查项*': 'inspect_name', 说明: 'inspect_remark' },
          add: [
            {
              text: '添加检查项',
              row: () => ({
                quality_safety_item_id: 0,
                inspect_name: '',
                inspect_remark: '',
                inspect_attachment_id: '',
                inspect_attachment_list: [],
              }),
            },
          ],
          editor: {
            fields: {
              inspect_name: { title: '检查项', required: true },
              inspect_remark: { title: '说明', kind: 'textarea', placeholder: '请输入备注' },
              inspect_attachment_id: { title: '现场照片', kind: 'CustomImageUpload' },
            },
          },
        },
      },
    },

    detail: {
      applicant: false,
      tables: { item: false },
      tabs: { 整改明细: () => import('./Problems.vue') },
    },
  })

const problemOf = (item: CheckItem): Problem => ({
  ...item,
  quality_safety_item_id: item.id,
  inspect_name: item.check_name,
  inspect_remark: item.remark,
  inspect_attachment_id: item.attachment_id,
  inspect_attachment_list: item.attachment_list,
})

/** The form that creates a notice from the failed items of an inspection. */
export function defineIssue(kind: Kind, notices: RecordFamily) {
  // Link the notice to its inspection, even if the form has no field for it.
  const given = ({ id }: AnyRecord) => ({ body: { quality_safety_id: id } })
  const issued = { ...notices, family: { ...notices.family, given } }
  return defineForm<Notice>('rectify', issued, {
    starts: {
      api: `/project/${kind}/inspect`,
      values: (inspection: Inspection) => ({
        ...inspection,
        // A notice has its own id, people and date, even if the inspection has fields with the same names.
        ...{ id: undefined, rectify_time: undefined, rectify_man: undefined, check_man: undefined },
        quality_safety_id: inspection.id,
        item: inspection.item.filter(({ inspect_result }) => !inspect_result).map(problemOf),
      }),
    },
  })
}
