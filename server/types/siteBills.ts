import {
  type Data,
  date,
  day,
  defineType,
  type Field,
  files,
  input,
  money,
  partner,
  pick,
  remark,
} from '../define'

/* What suppliers, subcontractors and lessors ask for on building sites. Applications for payment settle these bills. */

const due = (name: string, title: string) => money(name, `${title}(元)`, { required: true, positive: true })
const contract = pick('procurement_contract_id', '关联合同', 'procurement_contract')

/** `title` is the field that names it. */
const bill = (marking: string, name: string, title: string, form: readonly Field[], seeds: readonly Data[]) =>
  defineType({
    marking,
    name,
    api: `/project/${marking.replace('_', '/')}`,
    title,
    form: [
      input(title, '主题', { required: true }),
      pick('project_id', '项目名称', 'project_list', { required: true }),
      pick('supplier', '供应商', partner, { required: true }),
      ...form,
      remark(),
      files(),
    ],
    names: { procurement_contract_id: 'contract_name' },
    seeds,
  })

const leased = [contract, due('total_clearing_money', '本次结算金额'), date('clearing_time', '结算日期')]

export default [
  bill(
    'subletting_progress',
    '进度款申报',
    'theme',
    [
      contract,
      due('apply_money', '本次申报金额'),
      due('check_money', '本次核定金额'),
      date('filling_time', '申报日期'),
    ],
    [
      {
        theme: '主体劳务11月进度款',
        project_id: '云溪区第二实验小学',
        supplier: '众匠建筑劳务有限公司',
        procurement_contract_id: '主体劳务分包合同',
        apply_money: '860000.00',
        check_money: '842500.00',
        filling_time: day(-12),
      },
      {
        theme: '地下室防水首期进度款',
        project_id: '临江新城三期安置房',
        supplier: '安居防水材料经营部',
        procurement_contract_id: '屋面防水专业分包合同',
        apply_money: '270000.00',
        check_money: '270000.00',
        filling_time: day(-8),
      },
    ],
  ),
  bill(
    'subletting_labour',
    '零星劳务单',
    'subletting_title',
    [due('register_money', '登记金额'), date('filling_time', '填报日期')],
    [
      {
        subletting_title: '场地清理用工',
        project_id: '临江新城三期安置房',
        supplier: '众匠建筑劳务有限公司',
        register_money: '6800.00',
        filling_time: day(-6),
      },
    ],
  ),
  bill('lease_clearing', '租赁结算', 'clearing_title', leased, [
    {
      clearing_title: '塔吊11月租金',
      project_id: '云溪区第二实验小学',
      supplier: '力合机械租赁有限公司',
      procurement_contract_id: '塔吊租赁合同',
      total_clearing_money: '48000.00',
      clearing_time: day(-10),
    },
  ]),
  bill('lease_temporary', '临时机械登记', 'theme', leased, [
    {
      theme: '50吨汽车吊台班',
      project_id: '临江新城三期安置房',
      supplier: '力合机械租赁有限公司',
      total_clearing_money: '9600.00',
      clearing_time: day(-4),
    },
  ]),
]
