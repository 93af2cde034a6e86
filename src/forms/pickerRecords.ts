import type { Dictionary } from './pickers'
import type { Id } from './types'

/** A picker: the fields of its records that others read, and what narrows its choice. */
interface Picker<Field extends string, Filter extends string = never> {
  record: { id: Id } & Record<Field, Id>
  query: {
    /** "checkbox" for several records. */
    type?: 'checkbox' | 'radio'
    /** The records chosen so far, joined by ",". */
    ids?: Id | null | undefined
    /** Their names. */
    names?: string | undefined
    /** For a search: records can have more than what may be chosen for a new one. */
    all?: boolean
  } & Partial<Record<Filter, Id | null | undefined>>
}

type Partner = Picker<'name' | 'phone' | 'address' | 'tax_num' | 'bank_name' | 'bank_account'>
type Goods = 'name' | 'brand' | 'unit' | 'price' | 'remark'
type Worker = 'worker_name' | 'worker_sex' | 'id_number' | 'worker_phone' | 'type_name'
type Wage =
  | 'team_name'
  | 'worker_cost'
  | 'overtime_cost'
  | 'bank_name'
  | 'bank_number'
  | 'total_wage'
  | 'total_money'
  | 'residue_wage'
type Material = 'name' | 'type_name' | 'brand' | 'number' | 'spec' | 'unit'
type MaterialLine<Count extends string> = Picker<'material_id' | Material | Count, 'project_id' | 'params'>
type Bill<Name extends string> = Picker<Name | 'supplier' | 'supplier_name', 'project_id'>

/** Every picker. A kind of partner, a kind of material line and a dictionary count as pickers of their own. */
export interface Pickers extends Record<Dictionary, Picker<'name'>> {
  staff: Picker<'username' | 'firm_id' | 'firm_name' | 'department_id' | 'departmen_name'>
  department: Picker<'label' | 'value'>
  signature: Picker<'fileurl' | 'filename'>

  project: Picker<
    | 'project_name'
    | 'project_number'
    | 'project_money'
    | 'outer_money'
    | 'duration'
    | 'joint_unit'
    | 'joint_unit_name'
    | 'owner_unit'
    | 'owner_unit_name'
    | 'manager_id'
    | 'manager_name'
    | 'principal'
    | 'principal_name',
    | 'build_pact_sign'
    | 'inc_budget_sign'
    | 'dir_budget_sign'
    | 'ind_budget_sign'
    | 'ins_tcp_sign'
    | 'projess_plan'
    | 'is_material_plan'
    | 'property'
  >
  construction_contract: Picker<
    'contract_name' | 'project_id' | 'project_name' | 'partya_unit' | 'partya_unit_name' | 'contract_money',
    'project'
  >
  procurement_contract: Picker<
    | 'contract_name'
    | 'project_id'
    | 'project_name'
    | 'supplier'
    | 'supplier_name'
    | 'invoice_unit'
    | 'invoice_unit_name'
    | 'contract_money'
    | 'contract_money_alter'
    | 'payment_amount'
    | 'open_invoice_money'
    | 'progress_apply_money'
    | 'progress_check_money',
    'project'
  >
  progress_total: Picker<'progress_name'>

  /** Partners of every kind. */
  payer: Partner
  joint_unit: Partner
  owner: Partner
  supplier: Partner

  tender_project: Picker<
    | 'project_name'
    | 'project_type'
    | 'project_type_name'
    | 'bidding_type'
    | 'bidding_type_name'
    | 'property'
    | 'joint_unit'
    | 'joint_unit_name'
    | 'owner_unit'
    | 'owner_unit_name'
    | 'location'
    | 'contract_money'
    | 'tender_money'
    | 'principal'
    | 'principal_name'
    | 'duration'
    | 'description'
  >
  tender_open: Picker<'project_name'>
  enroll_money: Picker<'title' | 'pay_money', 'project_id'>
  /** Its `project_id` is a tender project. */
  enroll_receive: Picker<'title' | 'receive_money', 'project_id'>
  margin_letter: Picker<'title' | 'margin_money' | 'procedure_money', 'project_id' | 'margin_type'>
  letter_receive: Picker<'title' | 'margin_money', 'project_id' | 'margin_type'>

  account: Picker<'name'>
  margin_receive: Picker<
    | 'title'
    | 'margin_type'
    | 'margin_money'
    | 'left_money'
    | 'project_id'
    | 'project_name'
    | 'payer_unit'
    | 'payer_unit_name'
  >
  imprest_apply: Picker<
    'use_content' | 'project_id' | 'project_name' | 'paid_money' | 'deduction_money' | 'redund_money',
    'project'
  >
  subletting_progress: Bill<'theme'>
  subletting_labour: Bill<'subletting_title'>
  lease_clearing: Bill<'clearing_title'>
  lease_temporary: Bill<'theme'>
  material_clearing: Bill<'clearing_theme'>

  driver: Picker<'driver_name'>
  car: Picker<'license_plate'>
  goods: Picker<Goods | 'manufacturer' | 'stock_num'>
  goods_buy: Picker<'buy_title' | 'supplier' | 'supplier_phone'>
  /** The lines of the purchase request `buyId`. */
  goods_buy_item: Picker<Goods | 'sum' | 'yet_buy_num', 'buyId'>
  certificate: Picker<'username' | 'admin_id' | 'type_name' | 'admin_status'>
  certificate_list: Picker<'username'>
  certificate_type: Picker<'name', 'pid'> & { record: { specialty: { name: string }[] } }

  worker: Picker<Worker | Wage>
  project_worker: Picker<Worker | Wage | 'roster_id', 'project_id' | 'team_id'>
  team: Picker<
    'team_name' | 'supplier_name' | 'principal' | 'principal_name' | 'team_phone' | 'start_time' | 'end_time'
  >
  project_team: Picker<'team_name', 'project_id'> & {
    record: { man_item: Record<Worker | 'roster_id', Id>[] }
  }
  /** `extra` is the unit of the quantity. */
  subentry: Picker<'name' | 'extra' | 'price'>
  lease_inout: Picker<
    'device_name' | 'unit_price' | 'total_run_num' | 'not_clearing_num' | 'not_clearing_money',
    'contract_id' | 'project_id'
  >

  material: Picker<
    | Material
    | 'total_plan'
    | 'total_brauch'
    | 'total_stock_count'
    | 'residue_buy_count'
    | 'buy_count'
    | 'total_put'
    | 'put_count'
    | 'out_count'
    | 'later_stock_count',
    /** `chooseType` 0 shows the figures of the project. */
    'project_id' | 'chooseType'
  >
  material_stock: Picker<
    'material_id' | Material | 'stock_count' | 'total_stock_count',
    'project_id' | 'brauch_id'
  >
  material_brauch: Picker<'brauch_theme', 'project_id'>
  material_enquiry: Picker<'enquiry_theme', 'project_id'>
  material_buy: Picker<'buy_theme', 'project_id'>
  material_put: Bill<'put_theme'>
  material_out: Picker<'out_theme', 'project_id'>
  /** The plan lines of a project. The pickers below take the document whose lines they list as `project_id`. */
  material_plan_item: MaterialLine<'plan_count' | 'total_brauch' | 'total_stock_count'>
  material_brauch_item: MaterialLine<'residue_buy_count' | 'total_buy' | 'stock_count' | 'total_stock_count'>
  material_enquiry_item: MaterialLine<'total_buy'>
  material_buy_item: MaterialLine<'buy_count' | 'total_put'>
  material_put_item: MaterialLine<'put_price' | 'put_count' | 'clearing_count' | 'total_stock_count'>
  material_out_item: MaterialLine<'out_count' | 'later_stock_count'>
}
