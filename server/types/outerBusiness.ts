import {
  type Call,
  check,
  copied,
  date,
  day,
  defineType,
  fieldsOf,
  files,
  fixed,
  input,
  money,
  needDate,
  ofProject,
  partner,
  pick,
  radio,
  refuse,
  remark,
  select,
} from '../define'
import { needContract } from '../ledger'

/* Certificates for business outside the company's own tax district. */
const right = 'financeManagement/invoice/outer'
const status = select('status', '状态', ['未开具', '待核销', '已核销'])

/** The approved certificate that the call names. Refused with `refusal` if it has another `status`. */
function approved(call: Call, status: number, refusal: string) {
  const certificate = call.record('outer_business', call.body.id)
  if (certificate.approve_status !== 99) refuse('外经证尚未审批通过')
  if (Number(certificate.status) !== status) refuse(refusal)
  return certificate
}

const figures = copied({
  contract_money: fieldsOf('construction_contract', 'contract_id')('contract_money'),
  amass_money: fieldsOf('project_list', 'project_id')('outer_money'),
})
export default defineType({
  marking: 'outer_business',
  name: '外经证',
  api: '/finance/outer_business',
  approval: true,
  title: 'project_name',
  form: [
    ofProject,
    pick('contract_id', '施工合同', 'construction_contract'),
    pick('contract_unit', '合同对方', partner),
    pick('principal', '负责人', 'admin_user'),
    fixed('contract_money', '合同金额(元)', { value: '0.00' }),
    fixed('amass_money', '累计开具金额(元)', { value: '0.00' }),
    money('invoice_money', '本次金额(元)', { required: true, positive: true }),
    radio('invoice_type', '外经证类型', { 1: '电子版', 2: '纸质版' }, { value: '1' }),
    input('address', '经营地址', { required: true }),
    date('start_time', '开始时间'),
    date('end_time', '结束时间'),
    remark(),
    files(),
  ],
  search: [
    'project_id',
    'contract_unit',
    'principal',
    'invoice_type',
    status,
    'firm_id',
    'approve_status',
    'time',
  ],
  refers: { outer_issuer: 'admin_user', issue_attachment_id: 'file', cancel_man: 'admin_user' },
  state: {
    status: 0,
    outer_issuer: '',
    invoice_time: '',
    issue_remark: '',
    issue_attachment_id: '',
    cancel_man: '',
    cancel_time: '',
    cancel_remark: '',
  },
  ...figures,
  beforeSave: (values, call) => needContract(call, 'construction_contract', values),
  actions: {
    issue: [
      `${right}/issueBtn`,
      call => {
        const { outer_issuer, invoice_time, issue_remark, issue_attachment_id } = call.body
        const certificate = approved(call, 0, '该外经证已开具')
        needDate('开具日期', invoice_time)
        const issue = { outer_issuer, invoice_time, issue_remark, issue_attachment_id }
        call.change(certificate, { ...issue, status: 1 })
      },
    ],
    cancel: [
      `${right}/cancelBtn`,
      call => {
        const { cancel_time, cancel_remark } = call.body
        check(date('cancel_time', '核销日期'), cancel_time)
        const cancel = { cancel_man: call.session.user, cancel_time, cancel_remark }
        call.change(approved(call, 1, '只有待核销的外经证才能核销'), { ...cancel, status: 2 })
      },
    ],
  },
  seeds: [
    {
      project_id: '滨河路道路提升改造',
      contract_unit: '临江新城投资开发有限公司',
      address: '无锡市滨湖区滨河路216号',
      invoice_money: '4000000.00',
      start_time: day(-230),
      end_time: day(-20),
      status: 2,
      invoice_time: day(-228),
      cancel_man: '刘婷',
      cancel_time: day(-12),
      cancel_remark: '税款已在当地缴清',
    },
    {
      project_id: '云溪区第二实验小学',
      contract_unit: '云溪区教育局',
      address: '常州市云溪区学府路9号',
      invoice_money: '12230000.00',
      start_time: day(-200),
      end_time: day(165),
      status: 1,
      invoice_time: day(-198),
      issue_remark: '原件由项目部保管',
    },
    {
      project_id: '临江新城三期安置房',
      contract_unit: '临江新城投资开发有限公司',
      address: '苏州市姑苏区临江大道88号',
      invoice_money: '31050000.00',
      start_time: day(-30),
      end_time: day(335),
    },
    {
      project_id: '云溪河防洪堤加固',
      contract_unit: '云溪区水利局',
      address: '常州市云溪区堤顶路3号',
      invoice_money: '2740000.00',
      start_time: day(-1),
      end_time: day(180),
      approve_status: 1,
    },
  ].map(certificate => ({
    contract_id: `${certificate.project_id}施工总承包合同`,
    principal: '黄志强',
    outer_issuer: certificate.status ? '刘婷' : '',
    creator: '刘婷',
    createtime: `${certificate.start_time} 09:30:00`,
    ...certificate,
  })),
})
