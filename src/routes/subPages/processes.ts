import { readPage } from '@/api/records'
import { asRoute, type QueryInput } from '@/platform/pages'
import { useUserStore } from '@/store/user'
import { certCategoryLabels } from '@/utils/labels'
import type { Route } from '@/utils/pageTable'

/** A group of the processes that a company has configured. */
export interface ProcessGroup {
  group: string
  group_name: string
  info: Process[]
}
export interface Process {
  id: number | string
  name: string
  /** The record type that goes through approval. */
  type: string
  /** The list page of the type. */
  marking_path?: { app_path?: string }
}

export async function listProcesses() {
  const firm_id = useUserStore().userInfo?.firm_id
  return (await readPage<ProcessGroup>('/system/approve/list', { firm_id })).list
}

interface Start {
  opens: Route
  query?: QueryInput
  /** A question to ask first. The answer is passed in the query, under the `name` of the question. */
  asks?: Question
}
export interface Question {
  name: string
  title: string
  label: string
  options: Readonly<Record<number, string>>
}

const form = (opens: Route, query?: QueryInput): Start => ({ opens, ...(query && { query }) })
/** Opens a picker for the record that the new one refers to. The picker then opens the form. */
const chosen = (opens: Route, query?: QueryInput) => form(opens, { routetype: 'approve', ...query })
const asked = (opens: Route, asks: Question): Start => ({ opens, asks })

/** Processes that don't start with the `form` page next to their list. */
const starts = new Map<string, Start>(
  Object.entries({
    construction_contract_replenish: chosen('subPages/pages/chooseProject/contractCom'),
    procurement_contract_alter: chosen('subPages/pages/chooseProject/procurementCom'),
    project_update: chosen('subPages/pages/chooseProject/index', { marking: 'project_update', is_update: 1 }),
    tender_update: chosen('subPages/pages/chooseTenderProject/index', {
      marking: 'tender_update',
      is_update: 1,
    }),

    certificate_apply: asked('workBenchLicense/pages/licenseApply/form', {
      name: 'type',
      title: '用证选择',
      label: '用证类型',
      options: { 1: '报建用证', 2: '投标用证' },
    }),
    certificate_info: asked('workBenchLicense/pages/certificateList/form', {
      name: 'typeId',
      title: '证书选择',
      label: '证书类别',
      options: certCategoryLabels,
    }),
    margin_letter: asked('workFinance/pages/marginLetter/form', {
      name: 'marginType',
      title: '保函选择',
      label: '保函类别',
      options: { 1: '投标保函', 2: '项目保函' },
    }),
    margin_give: asked('workFinance/pages/marginGive/form', {
      name: 'marginType',
      title: '保证金缴纳选择',
      label: '保证金类别',
      options: { 1: '投标保证金', 2: '项目保证金' },
    }),

    staff_leave: form('workBenchOawork/pages/staff/leave-form'),
    staff_overtime: form('workBenchOawork/pages/staff/overtime-form'),
    staff_evection: form('workBenchOawork/pages/staff/evection-form'),
    staff_erase_leave: form('workBenchOawork/pages/staff/erase-form'),
    progress_son: form('workBenchProgress/pages/progressTotal/detail-form-approve'),
    progress_write: form('workBenchProgress/pages/progress-write/form-approve'),
  }),
)

/** The page that starts a process. Undefined if this app can't start it. */
export function startOf({ type, marking_path }: Process): Start | undefined {
  const list = marking_path?.app_path ?? ''
  if (list === 'pages/tabbar/project') return form('workBenchProject/pages/project/form', { property: 0 })
  return (
    starts.get(type) ?? (/index$/.test(list) ? { opens: asRoute(list.replace(/index$/, 'form')) } : undefined)
  )
}
