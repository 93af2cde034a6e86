import {
  type Call,
  check,
  type Data,
  date,
  dateRange,
  day,
  defineType,
  files,
  ids,
  input,
  money,
  partner,
  pick,
  radio,
  refuse,
  remark,
} from '../define'
import { revisable } from '../revisable'

/** Changes an approved tender, without another approval. */
const change = (values: (body: Data, call: Call) => Data) => (call: Call) => {
  const project = call.record('tender_project', call.body.id)
  if (project.approve_status !== 99) refuse('审批通过的商机线索才能操作')
  call.change(project, values(call.body, call))
}
const colleague = (call: Call, id: unknown) =>
  (call.find('admin_user', id) ?? refuse('请选择负责人')).id as number

/** The fields that an enrolment takes over from its tender. */
export const particulars = [
  pick('project_type', '项目类型', 'project_type', { required: true }),
  pick('owner_unit', '建设单位', partner, { required: true }),
  radio('property', '项目属性', ['自营', '联营', '未知'], { value: '0' }),
  input('location', '项目地点', { kind: 'location', props: { isSlot: true } }),
  pick('bidding_type', '招标方式', 'bidding_type'),
  radio('bid_open_type', '开标方式', ['线上', '线下', '未知'], { value: '0' }),
  pick('joint_unit', '联营单位', partner),
]
const principal = pick('principal', '业务负责人', 'admin_user', { required: true })

/** Tenders that the bid clerk leads. The head of the department leads the others. */
const ledByClerk = ['澄湖湿地公园二期', '老城区供水管网改造']

const project = defineType({
  marking: 'tender_project',
  name: '投标立项',
  api: '/tender/project',
  readers: ['projectManagement/projectList/add'],
  approval: true,
  form: [
    input('project_name', '项目名称', { required: true }),
    ...particulars,
    money('contract_money', '工程造价(元)'),
    principal,
    pick('manager_id', '项目经理', 'admin_user'),
    remark(),
    files(),
  ],
  search: [
    'project_name',
    'project_type',
    pick('tender_type', '项目状态', 'tender_type'),
    'owner_unit',
    'joint_unit',
    'principal',
    dateRange('tender_time', '投标日期'),
    'firm_id',
    'approve_status',
  ],
  refers: { tender_type: 'tender_type', bid_clerk: 'admin_user', tender_file: 'file' },
  state: {
    tender_type: '',
    type_change_cause: '',
    creator_change_cause: '',
    bid_clerk: '',
    tender_time: '',
    tender_money: '',
    tender_explain: '',
    tender_file: '',
  },
  actions: {
    register: change(({ tender_time, tender_money, tender_explain, tender_file }) => {
      check(date('tender_time', '投标日期'), tender_time)
      check(money('tender_money', '投标金额(元)'), tender_money)
      return { tender_time, tender_money, tender_explain, tender_file }
    }),
    bid_clerk: change(({ bid_clerk }, call) => ({
      bid_clerk: ids(bid_clerk).length ? colleague(call, bid_clerk) : '',
    })),
    type_change: change(({ new_type, remark }, call) => ({
      tender_type: (call.find('tender_type', new_type) ?? refuse('请选择变更后状态')).id,
      type_change_cause: remark,
    })),
    creator_change: change(({ new_creator, creator_change_cause }, call) => ({
      creator: colleague(call, new_creator),
      creator_change_cause,
    })),
  },
  seeds: [
    ['滨河路道路提升改造工程施工', '市政道路', '临江新城投资开发有限公司', '43800000.00', 370],
    ['澄湖幼儿园改扩建', '房屋建筑', '澄湖置业有限公司', '11500000.00', 230],
    ['临江高铁站前广场', '市政道路', '临江新城投资开发有限公司', '26800000.00', 90],
    ['老城区供水管网改造', '市政道路', '临江新城投资开发有限公司', '18600000.00', 46],
    ['云溪区职业学校实训楼', '房屋建筑', '云溪区教育局', '36800000.00', 14],
    ['临江市人民医院住院楼扩建', '房屋建筑', '临江市人民医院', '46800000.00', 12],
    ['老城区路灯节能改造', '机电安装', '临江新城投资开发有限公司', '6200000.00', 8, -1],
    ['澄湖湿地公园二期', '园林绿化', '澄湖置业有限公司', '56800000.00', 5],
    ['云溪区排涝泵站扩建', '水利工程', '云溪区水利局', '23500000.00', 2, 1],
  ].map(([project_name, project_type, owner_unit, contract_money, days, approve_status = 99]) => ({
    createtime: `${day(-Number(days))} 09:30:00`,
    project_name,
    project_type,
    owner_unit,
    tender_type: '跟进中',
    bidding_type: '公开招标',
    location: '江苏省/苏州市/姑苏区',
    principal: ledByClerk.includes(String(project_name)) ? '何雨桐' : '黄志强',
    contract_money,
    approve_status,
    ...(Number(days) > 60 && { tender_time: day(22 - Number(days)), tender_money: contract_money }),
  })),
})

export default revisable(project, {
  marking: 'tender_update',
  name: '投标修订',
  of: 'tender_id',
  seeds: [
    ['临江高铁站前广场', '招标公告补遗，工程造价按最新控制价修订', 99],
    ['临江市人民医院住院楼扩建', '招标文件澄清，项目地点按用地红线修订', 1],
  ],
})
