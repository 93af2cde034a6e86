import type { QueryInput } from '@/platform/pages'
import type { Route } from '@/utils/pageTable'
import type { Id } from './types'

/*
 * All pickers: pages on which the user chooses records, mostly for a field. Each kind of partner, each kind of material
 * line and each dictionary has its own entry.
 */

interface More<Told, Asked, Type> {
  /** Further fields of its records that callers may read. */
  tells?: readonly Told[]
  /** Further query fields that callers may set. Most of them filter its records. */
  takes?: readonly Asked[]
  /** The type of its records, if users can open the chosen one. */
  opens?: Type
  /** The query that its page always gets. */
  query?: QueryInput
}
interface Entry<Event, Told extends string, Asked extends string, Type> extends More<Told, Asked, Type> {
  route: Route
  event: Event
  shown: string
}

type Below<R> = R extends `subPages/pages/${infer Page}` ? Page : never
type Page = Below<Route>
/** A picker: its page in subPages/pages, the event with the answer, and the field with the name of a record. */
const picker = <
  Event extends string,
  Shown extends string,
  Told extends string = never,
  Asked extends string = never,
  Type extends string = never,
>(
  page: Page,
  event: Event,
  shown: Shown,
  more: More<Told, Asked, Type> = {},
): Entry<Event, Told | Shown, Asked, Type> => ({ route: `subPages/pages/${page}`, event, shown, ...more })

const partner = (typeId: number) =>
  picker('chooseUnit/index', 'choose-unit', 'name', {
    tells: ['phone', 'address', 'tax_num', 'bank_name', 'bank_account'],
    opens: 'basicInfo_relationalCompany_list1',
    query: { typeId },
  })

const material = ['name', 'type_name', 'brand', 'number', 'spec', 'unit'] as const
/** The lines of the document whose id is given as `project_id`. For plans, it is the id of a project. */
const materialLine = <Count extends string>(type: number, ...counts: Count[]) =>
  picker('chooseMaterialPlan/index', 'choose-material-plan', 'name', {
    tells: ['material_id', ...material, ...counts],
    takes: ['project_id', 'params'],
    query: { type },
  })

/** Documents that say what the company owes a supplier for a project. */
const bill = <Event extends string, Shown extends string, Type extends string>(
  page: Page,
  event: Event,
  shown: Shown,
  opens: Type,
) => picker(page, event, shown, { tells: ['supplier', 'supplier_name'], takes: ['project_id'], opens })

const materialPaper = <Kind extends 'brauch' | 'enquiry' | 'buy' | 'out'>(kind: Kind) =>
  picker(`chooseMaterial/${kind}`, `choose-material-${kind}`, `${kind}_theme`, {
    takes: ['project_id'],
    opens: `material_${kind}`,
  })

const dictionary = <Told extends string = never>(
  title: string,
  more: {
    tells?: readonly Told[]
    /** New entries have no parent. */
    flat?: true
  } = {},
): Entry<'choose-setting', Told | 'name', 'pid', never> & typeof more => ({
  route: 'workBenchBasics/pages/chooseSetting/index',
  event: 'choose-setting',
  shown: 'name',
  query: { title },
  ...more,
})
/** The dictionaries, each with the title of its picker. */
const dictionaries = {
  funds_type: dictionary('款项类型'),
  pay_type: dictionary('支付方式', { flat: true }),
  other_inc_subject: dictionary('款项类型'),
  other_exp_subject: dictionary('款项类型'),
  pro_inc_subject: dictionary('款项类型'),
  license_type: dictionary('证照类别'),
  certificate_type: dictionary('证书类别'),
  project_type: dictionary('项目类型', { flat: true }),
  bidding_type: dictionary('招标方式', { flat: true }),
  project_file_type: dictionary('文件类型'),
  backletter_type: dictionary('项目保函类别'),
  margin_type: dictionary('保证金类别'),
  workcraft_type: dictionary('工人工种类别'),
  tender_type: dictionary('投标项目状态', { flat: true }),
  materials_type: dictionary('物品分类'),
}
for (const [type, entry] of Object.entries(dictionaries)) entry.query = { type, ...entry.query }
type Dictionary = keyof typeof dictionaries
export const isDictionary = (picker: string): picker is Dictionary => picker in dictionaries

const goods = ['brand', 'unit', 'price', 'remark'] as const
const worker = ['worker_sex', 'id_number', 'worker_phone', 'type_name'] as const
const wage = [
  'team_name',
  'worker_cost',
  'overtime_cost',
  'bank_name',
  'bank_number',
  'total_wage',
  'total_money',
  'residue_wage',
] as const

export const pickers = {
  staff: picker('chooseAdminUser/index', 'choose-admin-user', 'username', {
    tells: ['firm_id', 'firm_name', 'department_id', 'departmen_name'],
  }),
  department: picker('chooseDept/index', 'choose-depart', 'label', { tells: ['value'] }),
  signature: picker('chooseSignCanvas/index', 'sign-canvas', 'filename', {
    tells: ['fileurl'],
  }),

  project: picker('chooseProject/index', 'choose-project', 'project_name', {
    tells: [
      'project_number',
      'project_money',
      'outer_money',
      'duration',
      'joint_unit',
      'joint_unit_name',
      'owner_unit',
      'owner_unit_name',
      'manager_id',
      'manager_name',
      'principal',
      'principal_name',
    ],
    takes: [
      'build_pact_sign',
      'inc_budget_sign',
      'dir_budget_sign',
      'ind_budget_sign',
      'ins_tcp_sign',
      'projess_plan',
      'is_material_plan',
      'property',
    ],
    opens: 'project_list',
  }),
  construction_contract: picker('chooseProject/contractCom', 'choose-contractCom', 'contract_name', {
    tells: ['project_id', 'project_name', 'partya_unit', 'partya_unit_name', 'contract_money'],
    takes: ['project'],
    opens: 'construction_contract',
  }),
  procurement_contract: picker('chooseProject/procurementCom', 'choose-procurementCom', 'contract_name', {
    tells: [
      'project_id',
      'project_name',
      'supplier',
      'supplier_name',
      'invoice_unit',
      'invoice_unit_name',
      'contract_money',
      'contract_money_alter',
      'payment_amount',
      'open_invoice_money',
      'progress_apply_money',
      'progress_check_money',
    ],
    takes: ['project'],
    opens: 'procurement_contract',
  }),
  progress_total: picker('chooseProgressTotal/index', 'choose-progress-total', 'progress_name'),

  /** Partners of every kind. */
  payer: partner(0),
  joint_unit: partner(1),
  owner: partner(2),
  supplier: partner(3),

  tender_project: picker('chooseTenderProject/index', 'choose-tender-project', 'project_name', {
    tells: [
      'project_type',
      'project_type_name',
      'bidding_type',
      'bidding_type_name',
      'property',
      'joint_unit',
      'joint_unit_name',
      'owner_unit',
      'owner_unit_name',
      'location',
      'contract_money',
      'tender_money',
      'principal',
      'principal_name',
      'duration',
      'description',
    ],
    opens: 'tender_project',
  }),
  tender_open: picker('chooseTenderOpen/index', 'choose-tender-open', 'project_name'),
  /** For this and `enroll_receive`, `project_id` is a tender project. */
  enroll_money: picker('chooseEnrollMoney/index', 'choose-enroll-money', 'title', {
    tells: ['pay_money'],
    takes: ['project_id'],
  }),
  enroll_receive: picker('chooseEnrollReceive/index', 'choose-enroll-receive', 'title', {
    tells: ['receive_money'],
    takes: ['project_id'],
  }),
  margin_letter: picker('chooseMarginLetter/index', 'choose-margin-letter', 'title', {
    tells: ['margin_money', 'procedure_money'],
    takes: ['project_id', 'margin_type'],
    opens: 'margin_letter',
  }),
  letter_receive: picker('chooseLetterReceive/index', 'choose-letter-receive', 'title', {
    tells: ['margin_money'],
    takes: ['project_id', 'margin_type'],
  }),

  account: picker('financeComponents/accountCom', 'choose-accountCom', 'name'),
  margin_receive: picker('financeComponents/marginReceiveCom', 'choose-marginReceive', 'title', {
    tells: ['margin_type', 'margin_money', 'project_id', 'project_name', 'payer_unit', 'payer_unit_name'],
    opens: 'margin_receive',
  }),
  imprest_apply: picker('chooseProject/imprestApplyCom', 'choose-imprestApplyCom', 'use_content', {
    tells: ['project_id', 'project_name', 'paid_money', 'deduction_money', 'redund_money'],
    takes: ['project'],
    opens: 'imprest_apply',
  }),

  subletting_progress: bill('chooseProgress/index', 'choose-progress', 'theme', 'subletting_progress'),
  subletting_labour: bill('chooseLabour/index', 'choose-labour', 'subletting_title', 'subletting_labour'),
  lease_clearing: bill('chooseClearing/index', 'choose-clearing', 'clearing_title', 'lease_clearing'),
  lease_temporary: bill('chooseTemporary/index', 'choose-temporary', 'theme', 'lease_temporary'),
  material_clearing: bill(
    'chooseMaterial/clearing',
    'choose-material-clearing',
    'clearing_theme',
    'material_clearing',
  ),

  driver: picker('carComponents/driverIdComponents', 'choose-driverIdComponents', 'driver_name'),
  car: picker('carComponents/carComponents', 'choose-carComponents', 'license_plate'),
  goods: picker('goodsComponents/officeGoodsListCom', 'choose-officeGoodsListCom', 'name', {
    tells: [...goods, 'manufacturer', 'stock_num'],
  }),
  goods_buy: picker('goodsComponents/officeGoodsBuyCom', 'choose-officeGoodsBuyCom', 'buy_title', {
    tells: ['supplier', 'supplier_phone'],
  }),
  /** The lines of the purchase request `buyId`. */
  goods_buy_item: picker('goodsComponents/officeGoodsBuyListCom', 'choose-officeGoodsBuyListCom', 'name', {
    tells: [...goods, 'sum', 'yet_buy_num'],
    takes: ['buyId'],
  }),
  certificate: picker('chooseCertInquire/index', 'choose-cert-inquire', 'username', {
    tells: ['admin_id', 'type_name', 'admin_status'],
  }),
  certificate_list: picker(
    'certificateComponents/certificateListCom',
    'choose-certificateListCom',
    'username',
  ),

  worker: picker('chooseRoster/index', 'choose-roster', 'worker_name', {
    tells: [...worker, ...wage],
  }),
  project_worker: picker('chooseProjectRoster/index', 'choose-project-roster', 'worker_name', {
    tells: [...worker, ...wage, 'roster_id'],
    takes: ['project_id', 'team_id'],
  }),
  team: picker('chooseTeam/index', 'choose-team', 'team_name', {
    tells: ['supplier_name', 'principal', 'principal_name', 'team_phone', 'start_time', 'end_time'],
    opens: 'labour_team',
  }),
  project_team: picker('chooseProjectTeamItem/index', 'choose-project-team-item', 'team_name', {
    takes: ['project_id'],
  }),
  /** `extra` is the unit of the quantity. */
  subentry: picker('chooseSubentryType/index', 'choose-subentry', 'name', {
    tells: ['extra', 'price'],
  }),
  lease_inout: picker('chooseInout/index', 'choose-in-out', 'device_name', {
    tells: ['unit_price', 'total_run_num', 'not_clearing_num', 'not_clearing_money'],
    takes: ['contract_id', 'project_id'],
  }),

  /** `chooseType` 1 hides the figures of the project. */
  material: picker('chooseMaterial/index', 'choose-material', 'name', {
    tells: [
      ...material,
      'total_plan',
      'total_brauch',
      'total_stock_count',
      'residue_buy_count',
      'buy_count',
      'total_put',
      'put_count',
      'out_count',
      'later_stock_count',
    ],
    takes: ['project_id', 'chooseType'],
  }),
  material_stock: picker('chooseMaterial/project', 'choose-material-project', 'name', {
    tells: ['material_id', ...material, 'stock_count', 'total_stock_count'],
    takes: ['project_id', 'brauch_id'],
  }),
  material_brauch: materialPaper('brauch'),
  material_enquiry: materialPaper('enquiry'),
  material_buy: materialPaper('buy'),
  material_put: bill('chooseMaterial/put', 'choose-material-put', 'put_theme', 'material_put'),
  material_out: materialPaper('out'),
  material_plan_item: materialLine(0, 'plan_count', 'total_brauch', 'total_stock_count'),
  material_brauch_item: materialLine(1, 'residue_buy_count', 'total_buy', 'stock_count', 'total_stock_count'),
  material_enquiry_item: materialLine(2, 'total_buy'),
  material_buy_item: materialLine(3, 'buy_count', 'total_put'),
  material_put_item: materialLine(4, 'put_price', 'put_count', 'clearing_count', 'total_stock_count'),
  material_out_item: materialLine(5, 'out_count', 'later_stock_count'),

  ...dictionaries,
}

export type PickerName = keyof typeof pickers

/** For each picker: the fields of its records that callers may read, and its query. */
export type Pickers = {
  [Name in PickerName]: {
    record: Told<(typeof pickers)[Name]> & (Name extends keyof Nested ? Nested[Name] : unknown)
    query: Asked<(typeof pickers)[Name]>
  }
}
type Told<P> = P extends Entry<string, infer Field, string, string> ? { id: Id } & Record<Field, Id> : never
type Asked<P> =
  P extends Entry<string, string, infer Field, string>
    ? {
        /** "checkbox" lets the user choose several records. */
        type?: 'checkbox' | 'radio'
        /** The ids of the records chosen so far, joined by ",". */
        ids?: Id | null | undefined
        /** Their names. */
        names?: string | undefined
        /** For searches: also offers records that forms don't, because existing records may refer to them. */
        all?: boolean
      } & Partial<Record<Field, Id | null | undefined>>
    : never
interface Nested {
  certificate_type: { specialty: { name: string }[] }
  project_team: { man_item: Record<'worker_name' | (typeof worker)[number] | 'roster_id', Id>[] }
}

type ListEvent = Exclude<(typeof pickers)[PickerName]['event'], 'choose-setting' | 'sign-canvas'>
declare module '@/platform/pageAnswers' {
  interface Answers extends Record<ListEvent, Picked[]> {}
}

/** The event with which the picker page at this route answers, and the field with the name of a record. */
export function pickerAt(route: string) {
  const found = Object.values(pickers).find(picker => picker.route === route)
  if (!found) throw new Error(`forms/pickerTable.ts has no picker at ${route}`)
  return found as Entry<ListEvent, string, string, string>
}
