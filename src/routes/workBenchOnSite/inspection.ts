import { defineRecord } from '@/records/defineRecord'
import type { Attachment, Filed, Id } from '@/records/record'
import {
  inspectStatusLabels,
  inspectTypeLabels,
  inspectTypeOptions,
  labelOf,
  optionsOf,
} from '@/utils/labels'

export interface CheckItem {
  id: Id
  check_name: string
  remark: string
  inspect_result: number
  attachment_id: Id
  attachment_list: Attachment[]
}
export interface Inspection extends Filed {
  project_id: Id
  inspect_man_name: string
  inspect_type: number
  inspect_name: string
  inspect_time: string
  inspect_status: number
  standard_num: number
  not_standard_num: number
  item: CheckItem[]
}

export const checkResults = ['不合格', '合格']

/** Some servers leave out a count of 0. */
const pieces = (count?: number) => `${count || 0}个`

/** Declares the quality or safety inspections of construction sites. */
export const defineInspection = (kind: 'quality' | 'safety', name: string) =>
  defineRecord<Inspection>({
    marking: `${kind}_inspect`,
    name,
    api: `/project/${kind}/inspect`,
    right: `sceneMan/${kind}/inspect`,
    titles: { list: name },

    fields: {
      project_id: { from: 'project' },
      inspect_type: { options: inspectTypeOptions },
      inspect_status: { options: optionsOf(inspectStatusLabels) },
      not_standard_num: {
        shows: inspection => pieces(inspection.not_standard_num),
        color: inspection => (Number(inspection.not_standard_num) ? 'var(--bad)' : undefined),
      },
    },

    card: {
      title: inspection =>
        `【${labelOf(inspectTypeLabels, inspection.inspect_type)}】 ${inspection.inspect_name || '-'}`,
      rows: [
        { 检查项目: 'project_id' },
        { 巡检人: 'inspect_man_name', 巡检日期: 'inspect_time' },
        { 检查状态: 'inspect_status' },
        {
          检查合格: inspection => pieces(inspection.standard_num),
          检查不合格: 'not_standard_num',
        },
        { 登记日期: 'createtime', 登记人: 'creator_name' },
        { 所属公司: 'firm_name' },
      ],
    },

    list: { deletes: 'flagged' },

    form: {
      lines: {
        item: {
          title: '巡检明细',
          columns: {
            '检查项*': 'check_name',
            说明: 'remark',
            巡检结果: item => labelOf(checkResults, item.inspect_result),
          },
          add: [
            {
              text: '添加检查项',
              row: () => ({
                id: '',
                check_name: '',
                remark: '',
                inspect_result: 0,
                attachment_id: '',
                attachment_list: [],
              }),
            },
          ],
          editor: {
            fields: {
              check_name: { title: '检查项', required: true },
              remark: { title: '说明', kind: 'textarea', placeholder: '请输入备注' },
              inspect_result: { title: '巡检结果', kind: 'radio', options: optionsOf(checkResults) },
              attachment_id: { title: '现场照片', kind: 'CustomImageUpload' },
            },
          },
        },
      },
    },

    detail: {
      applicant: false,
      tables: { item: false },
      buttons: [
        {
          text: '下发整改通知',
          when: inspection => inspection.inspect_status === 2,
          opens: `workBenchOnSite/pages/${kind}/inspect/rectify`,
          query: ({ id }) => ({ id }),
        },
      ],
      tabs: { 巡检明细: () => import('./CheckItems.vue') },
    },
  })
