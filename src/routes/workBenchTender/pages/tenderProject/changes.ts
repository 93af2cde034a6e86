import { listDictionary } from '@/api/dictionaries'
import type { Action } from '@/records/actions'
import type { Id } from '@/records/record'
import { setPidOptions } from '@/utils/trees'
import type { TenderProject } from '../tenderProject'

/** A tender with the fields that a change asks for. */
interface Change extends TenderProject {
  tender_file: Id
  type_name: string
  new_type: Id
  new_creator: Id
  creator_change_cause: string
  remark: string
}

const api = '/tender/project'
const placeholder = '请选择负责人'
const reason = { title: '变更原因', kind: 'textarea', maxlength: 2000 } as const

/** The changes that users can make to an approved tender. */
export const changes: readonly (Action<Change> & { icon: string })[] = [
  {
    text: '投标',
    icon: 'tender',
    asks: {
      url: `${api}/register`,
      title: '投标登记',
      fields: {
        tender_money: { title: '投标金额（元）', kind: 'inputNumber', value: tender => tender.tender_money },
        tender_time: { title: '投标日期', kind: 'datePicker', value: tender => tender.tender_time },
        tender_explain: {
          title: '投标说明',
          kind: 'textarea',
          maxlength: 2000,
          value: tender => tender.tender_explain,
        },
        tender_file: {
          title: '附件',
          kind: 'CustomFileUpload',
          value: ({ tender_file_list = [] }) => [...tender_file_list],
        },
      },
      sends: ({ id }, { tender_file_list: _, ...entered }) => ({ id, ...entered }),
    },
  },
  {
    text: '标书员',
    icon: 'book',
    asks: {
      url: `${api}/bid_clerk`,
      fields: {
        bid_clerk: {
          title: '标书员',
          kind: 'userNameSelect',
          placeholder,
          value: tender => tender.bid_clerk,
        },
      },
    },
  },
  {
    text: '变更状态',
    icon: 'alteration',
    asks: {
      url: `${api}/type_change`,
      fields: {
        type_name: { title: '当前状态', kind: 'disabledInput', value: tender => tender.tender_type_name },
        new_type: {
          title: '变更后状态',
          kind: 'select',
          options: async () => setPidOptions(await listDictionary('tender_type')),
        },
        remark: reason,
      },
      sends: ({ id, tender_type }, entered) => ({ id, type: tender_type, ...entered }),
      keeps: true,
    },
  },
  {
    text: '重新指派',
    icon: 'alteration',
    asks: {
      url: `${api}/creator_change`,
      fields: {
        creator_name: {
          title: '当前立项登记人',
          kind: 'disabledInput',
          value: tender => tender.creator_name,
        },
        new_creator: { title: '重新指派立项登记人', kind: 'userNameSelect', placeholder },
        creator_change_cause: reason,
      },
      sends: ({ id, creator }, entered) => ({ id, creator, ...entered }),
      keeps: true,
    },
  },
]
