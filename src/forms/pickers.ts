import type { Answers, Picked } from '@/platform/answers'
import { openPage, type QueryInput } from '@/platform/pages'
import type { Route } from '@/utils/pageTable'
import type { Pickers } from './pickerRecords'
import type { FieldPick } from './types'

export type { Pickers }
export type PickerName = keyof Pickers

/** The dictionaries, each with the title of its picker. */
const dictionaries = {
  funds_type: '款项类型',
  pay_type: '支付方式',
  other_inc_subject: '款项类型',
  other_exp_subject: '款项类型',
  pro_inc_subject: '款项类型',
  license_type: '证照类别',
  certificate_type: '证书类别',
  project_type: '项目类型',
  bidding_type: '招标方式',
  project_file_type: '文件类型',
  backletter_type: '项目保函类别',
  margin_type: '保证金类别',
  workcraft_type: '工人工种类别',
  tender_type: '投标项目状态',
  materials_type: '物品分类',
}
export type Dictionary = keyof typeof dictionaries
export const isDictionary = (picker: string): picker is Dictionary => picker in dictionaries

type PickerPage<Name extends PickerName> = readonly [
  route: Route,
  event: keyof Answers,
  /** The field that names a record. */
  shown: keyof Pickers[Name]['record'] & string,
  /** What the page is always opened with. */
  query?: QueryInput,
]

const partners = (typeId: number) =>
  ['subPages/pages/chooseUnit/index', 'choose-unit', 'name', { typeId }] as const
const materialLines = (type: number) =>
  ['subPages/pages/chooseMaterialPlan/index', 'choose-material-plan', 'name', { type }] as const
const dictionary = (type: string, title: string): PickerPage<Dictionary> => [
  'workBenchBasics/pages/chooseSetting/index',
  'choose-setting',
  'name',
  { type, title },
]
const dictionaryPages = Object.fromEntries(
  Object.entries(dictionaries).map(([type, title]) => [type, dictionary(type, title)]),
) as Record<Dictionary, PickerPage<Dictionary>>

const pages: { readonly [Name in PickerName]: PickerPage<Name> } = {
  staff: ['subPages/pages/chooseAdminUser/index', 'choose-admin-user', 'username'],
  department: ['subPages/pages/chooseDept/index', 'choose-depart', 'label'],
  signature: ['subPages/pages/chooseSignCanvas/index', 'sign-canvas', 'filename'],

  project: ['subPages/pages/chooseProject/index', 'choose-project', 'project_name'],
  construction_contract: ['subPages/pages/chooseProject/contractCom', 'choose-contractCom', 'contract_name'],
  procurement_contract: [
    'subPages/pages/chooseProject/procurementCom',
    'choose-procurementCom',
    'contract_name',
  ],
  progress_total: ['subPages/pages/chooseProgressTotal/index', 'choose-progress-total', 'progress_name'],

  payer: partners(0),
  joint_unit: partners(1),
  owner: partners(2),
  supplier: partners(3),

  tender_project: ['subPages/pages/chooseTenderProject/index', 'choose-tender-project', 'project_name'],
  tender_open: ['subPages/pages/chooseTenderOpen/index', 'choose-tender-open', 'project_name'],
  enroll_money: ['subPages/pages/chooseEnrollMoney/index', 'choose-enroll-money', 'title'],
  enroll_receive: ['subPages/pages/chooseEnrollReceive/index', 'choose-enroll-receive', 'title'],
  margin_letter: ['subPages/pages/chooseMarginLetter/index', 'choose-margin-letter', 'title'],
  letter_receive: ['subPages/pages/chooseLetterReceive/index', 'choose-letter-receive', 'title'],

  account: ['subPages/pages/financeComponents/accountCom', 'choose-accountCom', 'name'],
  margin_receive: ['subPages/pages/financeComponents/marginReceiveCom', 'choose-marginReceive', 'title'],
  imprest_apply: ['subPages/pages/chooseProject/imprestApplyCom', 'choose-imprestApplyCom', 'use_content'],
  subletting_progress: ['subPages/pages/chooseProgress/index', 'choose-progress', 'theme'],
  subletting_labour: ['subPages/pages/chooseLabour/index', 'choose-labour', 'subletting_title'],
  lease_clearing: ['subPages/pages/chooseClearing/index', 'choose-clearing', 'clearing_title'],
  lease_temporary: ['subPages/pages/chooseTemporary/index', 'choose-temporary', 'theme'],
  material_clearing: ['subPages/pages/chooseMaterial/clearing', 'choose-material-clearing', 'clearing_theme'],

  driver: ['subPages/pages/carComponents/driverIdComponents', 'choose-driverIdComponents', 'driver_name'],
  car: ['subPages/pages/carComponents/carComponents', 'choose-carComponents', 'license_plate'],
  goods: ['subPages/pages/goodsComponents/officeGoodsListCom', 'choose-officeGoodsListCom', 'name'],
  goods_buy: ['subPages/pages/goodsComponents/officeGoodsBuyCom', 'choose-officeGoodsBuyCom', 'buy_title'],
  goods_buy_item: [
    'subPages/pages/goodsComponents/officeGoodsBuyListCom',
    'choose-officeGoodsBuyListCom',
    'name',
  ],
  certificate: ['subPages/pages/chooseCertInquire/index', 'choose-cert-inquire', 'username'],
  certificate_list: [
    'subPages/pages/certificateComponents/certificateListCom',
    'choose-certificateListCom',
    'username',
  ],

  worker: ['subPages/pages/chooseRoster/index', 'choose-roster', 'worker_name'],
  project_worker: ['subPages/pages/chooseProjectRoster/index', 'choose-project-roster', 'worker_name'],
  team: ['subPages/pages/chooseTeam/index', 'choose-team', 'team_name'],
  project_team: ['subPages/pages/chooseProjectTeamItem/index', 'choose-project-team-item', 'team_name'],
  subentry: ['subPages/pages/chooseSubentryType/index', 'choose-subentry', 'name'],
  lease_inout: ['subPages/pages/chooseInout/index', 'choose-in-out', 'device_name'],

  material: ['subPages/pages/chooseMaterial/index', 'choose-material', 'name'],
  material_stock: ['subPages/pages/chooseMaterial/project', 'choose-material-project', 'name'],
  material_brauch: ['subPages/pages/chooseMaterial/brauch', 'choose-material-brauch', 'brauch_theme'],
  material_enquiry: ['subPages/pages/chooseMaterial/enquiry', 'choose-material-enquiry', 'enquiry_theme'],
  material_buy: ['subPages/pages/chooseMaterial/buy', 'choose-material-buy', 'buy_theme'],
  material_put: ['subPages/pages/chooseMaterial/put', 'choose-material-put', 'put_theme'],
  material_out: ['subPages/pages/chooseMaterial/out', 'choose-material-out', 'out_theme'],
  material_plan_item: materialLines(0),
  material_brauch_item: materialLines(1),
  material_enquiry_item: materialLines(2),
  material_buy_item: materialLines(3),
  material_put_item: materialLines(4),
  material_out_item: materialLines(5),

  ...dictionaryPages,
}

/**
 * Opens a picker. When the user confirms, the chosen records come to `take`; a choice of nothing does so only if
 * `empty` asks for it.
 */
export function openPicker<Name extends PickerName>(
  name: Name,
  query: Pickers[Name]['query'],
  take: (records: Pickers[Name]['record'][]) => void,
  { empty = false } = {},
) {
  const [route, event, , fixed] = pages[name]
  const hear = (answer: Picked | Picked[] | '') => {
    const records = [answer || []].flat().filter(({ id }) => id && String(id) !== '0')
    if (records.length || empty) take(records as Pickers[Name]['record'][])
  }
  openPage(route, { ...query, ...fixed }, { [event]: hear })
}

/** What a field keeps and what it shows of the chosen records: their ids and their names, joined by ",". */
export function summarize<Name extends PickerName>(name: Name, records: Pickers[Name]['record'][]) {
  const shown = pages[name][2]
  return {
    ids: records.map(record => record.id).join(','),
    names: records.map(record => (record as Picked)[shown]).join(','),
  }
}

/** A field that keeps the chosen records and nothing else of them. */
export const pickInto = <Name extends PickerName>(
  name: Name,
  query: () => Pickers[Name]['query'],
  write: (ids: string, names: string) => void,
): FieldPick => ({
  open: names =>
    openPicker(name, { names, ...query() }, records => {
      const { ids, names } = summarize(name, records)
      write(ids, names)
    }),
  clear: () => write('', ''),
})

/** The kinds of form fields that open a picker by themselves. */
export const customRoutePickers: Readonly<Record<string, PickerName>> = {
  userNameSelect: 'staff',
  projectSelect: 'project',
  tenderProject: 'tender_project',
}

/** The kinds of search fields that open one. */
export const searchRoutePickers: Readonly<Record<string, PickerName>> = {
  userNameSelect: 'staff',
  projectSelect: 'project',
  payer_unit: 'payer',
  payer_unit2: 'owner',
  payer_unit3: 'supplier',
  firm_account: 'account',
  contract_construction: 'construction_contract',
  contract_procurement: 'procurement_contract',
}
