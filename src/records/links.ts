import type { PickerName } from '@/forms/pickers'
import type { AnyFields, AnyRecord, Text } from './family'
import { openRecordDetail, pageOfType, type RecordType } from './recordTypePages'

/** What the pickers list, where whoever reads the choice may want to open it. */
const pickedTypes: { readonly [Name in PickerName]?: RecordType } = {
  project: 'project_list',
  tender_project: 'tender_project',
  construction_contract: 'construction_contract',
  procurement_contract: 'procurement_contract',
  payer: 'basicInfo_relationalCompany_list1',
  joint_unit: 'basicInfo_relationalCompany_list1',
  owner: 'basicInfo_relationalCompany_list1',
  supplier: 'basicInfo_relationalCompany_list1',
  team: 'labour_team',
  margin_receive: 'margin_receive',
  margin_letter: 'margin_letter',
  imprest_apply: 'imprest_apply',
  subletting_progress: 'subletting_progress',
  subletting_labour: 'subletting_labour',
  lease_clearing: 'lease_clearing',
  lease_temporary: 'lease_temporary',
  material_clearing: 'material_clearing',
  material_brauch: 'material_brauch',
  material_enquiry: 'material_enquiry',
  material_buy: 'material_buy',
  material_put: 'material_put',
  material_out: 'material_out',
}

/** Opens the record that a field names; undefined when it names none, or one without a page. */
export function linkOf(record: AnyRecord, field: Text<AnyRecord>, fields: AnyFields = {}) {
  if (typeof field !== 'string' || !record[field]) return undefined
  const { opens, from } = fields[field] ?? {}
  const picker = typeof from === 'function' ? from(record) : from
  const type = opens ?? (picker && pickedTypes[picker])
  return pageOfType(type)?.path ? () => openRecordDetail(type, record[field]) : undefined
}
