import { expect, test } from 'vitest'
import { recordTypePages } from '@/records/recordTypePages'
import { pageTable } from '@/utils/pageTable'
import { startTrial } from '../../../server/server.trial'
import { type ProcessGroup, startOf } from './processes'

const trial = await startTrial()
const admin = await trial.as('admin')

const starts = (type: string, app_path?: string) => {
  const { opens, query, asks } =
    startOf({ id: 1, name: '', type, ...(app_path && { marking_path: { app_path } }) }) ?? {}
  if (opens) expect(pageTable).toContain(opens)
  return [opens, asks ? `${asks.name}: ${Object.keys(asks.options)}` : query]
}

test.each<[type: string, list: string, opens?: string, query?: unknown]>([
  // The tab page of projects takes precedence over the type.
  ['margin_give', 'pages/tabbar/project', 'workBenchProject/pages/project/form', { property: 0 }],
  ['staff_leave', 'workBenchOawork/pages/staff/index', 'workBenchOawork/pages/staff/leave-form'],
  ['progress_son', '', 'workBenchProgress/pages/progressTotal/detail-form-approve'],
  ['talents_recruit', 'workBenchOawork/pages/recruit/index', 'workBenchOawork/pages/recruit/form'],
  ['talents_recruit', 'workBenchOawork/pages/recruit/board'],
  ['constructor', ''],
  [
    'tender_update',
    'workBenchTender/pages/update-tender/index',
    'subPages/pages/chooseTenderProject/index',
    { routetype: 'approve', marking: 'tender_update', is_update: 1 },
  ],
  ['procurement_contract_alter', '', 'subPages/pages/chooseProject/procurementCom', { routetype: 'approve' }],
  ['certificate_apply', '', 'workBenchLicense/pages/licenseApply/form', 'type: 1,2'],
  [
    'certificate_info',
    'workBenchLicense/pages/workBench/index',
    'workBenchLicense/pages/certificateList/form',
    'typeId: 88,89,90,91,92,93',
  ],
  ['margin_letter', '', 'workFinance/pages/marginLetter/form', 'marginType: 1,2'],
])('the process %s with the list %s opens %s %o', (type, list, opens, query) => {
  expect(starts(type, list)).toEqual([opens, query])
})

test('every process has a form to start it, and a page on which it is approved', async () => {
  const { data } = await admin('/system/approve/list', { firm_id: 1 })
  const processes = (data.list as ProcessGroup[]).flatMap(({ info }) => info)
  const opened: Partial<Record<string, { path: string }>> = recordTypePages
  const lost = processes.filter(
    process => !pageTable.some(route => route === startOf(process)?.opens) || !opened[process.type]?.path,
  )
  expect(processes.length).toBeGreaterThan(0)
  expect(lost).toEqual([])
})
