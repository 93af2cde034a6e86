import {
  type Call,
  date,
  day,
  defineCalls,
  defineType,
  files,
  fixed,
  input,
  number,
  only,
  pick,
  radio,
  refuse,
  remark,
  select,
} from '../define'

const contractOf = (call: Call, person: unknown) => call.all('admin_sign', { admin_id: person })[0]

const signed = { 1: '签订', 2: '未签订' }

const year = Number(day().slice(0, 4))

const contract = defineType({
  marking: 'admin_sign',
  name: '员工合同',
  api: '/admin/sign',
  calls: { list: false, del: false },
  title: 'username',
  form: [
    fixed('username', '员工名称', { required: true }),
    input('number', '合同编号'),
    select('type', '合同类型', { 1: '固定期限劳动合同', 2: '无固定期限劳动合同', 3: '临时劳动合同' }),
    number('contract_term', '合同年限'),
    date('start_time', '开始时间', { required: true }),
    date('end_time', '结束时间', { required: true }),
    radio('train_sgin', '培训协议', signed),
    radio('contend_sgin', '竞业协议', signed),
    radio('secrecy_sgin', '保密协议', signed),
    remark(),
    files(),
  ],
  refers: { admin_id: 'admin_user' },
  lines: { record_list: [pick('creator', '变更人', 'admin_user')] },
  names: { admin_id: 'username' },
  state: { record_list: [] },
  /** A renewal adds the previous period to `record_list`. */
  beforeSave: (contract, call, before) => {
    const { admin_id } = contract
    if (contract.end_time && contract.end_time < contract.start_time) refuse('结束时间不能早于开始时间')
    if (before) contract.admin_id = before.admin_id
    else if (!call.find('admin_user', admin_id)) refuse('请选择员工')
    if (!before || before.end_time === contract.end_time) return
    const { start_time, end_time } = before
    const renewal = { start_time, end_time, creator: call.session.user, createtime: call.now }
    contract.record_list = [renewal, ...contract.record_list]
  },
  limits: ({ admin_id }, call) => {
    if (contractOf(call, admin_id)) refuse('该员工已签订合同，请续签')
  },
  seeds: ['李晓峰', '高伟', '罗军', '刘婷', '唐勇'].map((admin_id, index) => ({
    admin_id,
    number: `HT-${year - 1 - (index % 2)}-00${index + 1}`,
    ...(index === 3 ? { type: 2, contract_term: '' } : { type: 1, contract_term: 3 }),
    start_time: `${year - 1 - (index % 2)}-07-01`,
    end_time: index === 3 ? '' : `${year + 2 - (index % 2)}-06-30`,
    train_sgin: 1,
    contend_sgin: index % 2 ? 1 : 2,
    secrecy_sgin: 1,
    creator: '吴敏',
    record_list: index
      ? []
      : [
          {
            start_time: `${year - 4}-07-01`,
            end_time: `${year - 1}-06-30`,
            creator: '吴敏',
            createtime: `${year - 1}-06-15 10:12:00`,
          },
        ],
  })),
})

const shown = [
  'username',
  'sex',
  'firm_id',
  'firm_name',
  'department_id',
  'departmen_name',
  'phone',
  'on_job_status',
]
const told = ['number', 'contract_term', 'type', 'start_time', 'end_time']

/** All employees, with their contract if they have one. */
function people(call: Call) {
  const rows = call.all('admin_user').map(person => {
    const contract = contractOf(call, person.id)
    return {
      id: person.id,
      ...only(person, shown),
      is_contract: Number(Boolean(contract)),
      contract_id: contract?.id ?? 0,
      ...(contract && only(contract, told)),
    }
  })
  return call.page(rows, call.body, call.kinds.get('admin_user'))
}

export default [contract, defineCalls({ '/admin/sign/list': ['personnel/Staff/sign', people] })]
