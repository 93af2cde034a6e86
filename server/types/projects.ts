import { needFreeForProject, useFields } from '../certificates'
import {
  type Call,
  type Data,
  date,
  day,
  defineType,
  input,
  money,
  needDate,
  number,
  partner,
  pick,
  radio,
  refuse,
  remark,
  select,
  sum,
  textarea,
} from '../define'
import { bills } from '../ledger'
import { revisable } from '../revisable'
import { rates, responsible } from './projectBoard'
import { projectOf } from './projectFiles'

const status = ['未开工', '在建', '在建停工', '竣工']

/** The certificates with which the managers are registered for their projects. */
const certificates: { readonly [project: string]: readonly [number: string, type: string] } = {
  临江新城三期安置房: ['LY20260001', '一级建造师'],
  云溪区第二实验小学: ['LY20260002', '一级建造师'],
  滨河路道路提升改造: ['LY20260003', '一级建造师'],
  临江市人民医院门诊楼装修: ['LY20260004', '二级建造师'],
}

/** A filter for forms that only offer projects without a record of this type. Refused ones and drafts don't count. */
const first = (marking: string) => (project: Data, wanted: string, call: Call) =>
  String(Number(call.all(marking, { project_id: project.id, approve_status: '1,99' }).length > 0)) === wanted

const project = defineType({
  marking: 'project_list',
  name: '项目立项',
  api: '/project/project',
  approval: true,
  form: [
    input('project_name', '项目名称', { required: true, props: { isSlot: true } }),
    input('project_number', '项目编号'),
    pick('project_type', '项目类型', 'project_type', { required: true }),
    radio('property', '项目属性', ['自营', '联营'], { required: true, value: '0' }),
    pick('owner_unit', '建设单位', partner, { required: true }),
    pick('joint_unit', '联营单位', partner),
    pick('bidding_type', '招标方式', 'bidding_type'),
    date('bid_open_time', '中标日期'),
    input('bid_open_url', '中标链接'),
    select('risk_grade', '风险等级', ['低风险', '中风险', '高风险'], { value: '0' }),
    select('project_status', '项目状态', status, { value: '0' }),
    money('project_money', '工程造价(元)', { required: true }),
    input('location', '项目地点', { kind: 'location', props: { isSlot: true } }),
    pick('principal', '业务负责人', 'admin_user', { required: true }),
    pick('manager_id', '项目经理', 'admin_user'),
    number('duration', '工期(天)'),
    date('start_time', '计划开工日期'),
    textarea('description', '项目概况'),
    remark(),
  ],
  search: [
    'project_name',
    'project_type',
    'project_status',
    'owner_unit',
    'principal',
    'firm_id',
    'approve_status',
    'createtime',
  ],
  lines: {
    use_cert: useFields,
    datum_list: [pick('attachment_id', '附件', 'file'), pick('funds_type', '文件类型', 'project_file_type')],
  },
  names: { admin_id: 'username' },
  state: { change_record: [], removed_datum: [] },
  derived: {
    responsible,
    ...rates,
    outer_money: ({ id }, call) => sum(bills(call, 'outer_business', { project_id: id }), 'money'),
    use_cert: ({ use_cert, approve_status, project_status }) =>
      use_cert.map((use: Data) => ({
        ...use,
        use_status: approve_status === 99 && Number(project_status) !== 3 ? 2 : 1,
        use_end_time: use.may_end_time,
      })),
    datum_list: ({ datum_list }) =>
      datum_list.map(({ attachment_list: [file], ...datum }: Data) => ({ ...file, ...datum })),
    attachment_list: ({ attachment_list, datum_list }) => [
      ...attachment_list,
      ...datum_list.map((datum: Data) => ({
        ...datum,
        id: datum.attachment_id,
        type_name: datum.funds_type_name,
      })),
    ],
  },
  limits: needFreeForProject,
  filters: {
    build_pact_sign: first('construction_contract'),
    inc_budget_sign: first('income_budget'),
    dir_budget_sign: first('direct_budget'),
    ind_budget_sign: first('indirect_budget'),
    ins_tcp_sign: first('insourcing_protocol'),
    projess_plan: first('progress_total'),
    is_material_plan: first('material_plan'),
  },
  reads: {
    change_record: call => call.record('project_list', call.id).change_record,
  },
  actions: {
    status: [
      '',
      call => {
        const { project_id, original_status, change_status, change_time, change_remake = '' } = call.body
        const project = projectOf(call, project_id)
        if (project.approve_status !== 99) refuse('审批通过的项目才能变更状态')
        if (String(original_status) !== String(project.project_status))
          refuse('项目状态已变更，请查看最新状态后再操作', 409)
        if (!status[Number(change_status)]) refuse('请选择变更后的状态')
        needDate('变更日期', change_time)
        const change = {
          original_status: Number(project.project_status),
          change_status: Number(change_status),
          change_time,
          change_remake,
          username: call.user.username,
        }
        const changed = call.change(project, {
          project_status: change.change_status,
          change_record: [change, ...project.change_record],
        })
        // Other projects may have taken its certificates since it was finished.
        if (change.original_status === 3) needFreeForProject(changed, call)
      },
    ],
  },
  seeds: [
    ['临江新城三期安置房', '房屋建筑', '临江新城投资开发有限公司', 1, '186500000.00', '高伟', 300],
    ['云溪区第二实验小学', '房屋建筑', '云溪区教育局', 1, '72300000.00', '梁晨', 285],
    ['滨河路道路提升改造', '市政道路', '临江新城投资开发有限公司', 2, '43800000.00', '欧阳振华', 275],
    ['临江市人民医院门诊楼装修', '装饰装修', '临江市人民医院', 3, '15600000.00', '袁磊', 380],
    ['澄湖公馆二标段', '房屋建筑', '澄湖置业有限公司', 0, '98200000.00', '高伟', 150],
    ['澄湖公园景观绿化', '园林绿化', '澄湖置业有限公司', 0, '8650000.00', '袁磊', 140],
    ['云溪河防洪堤加固', '水利工程', '云溪区水利局', 1, '27400000.00', '欧阳振华', 120],
    ['临江科创中心机电安装', '机电安装', '临江新城投资开发有限公司', 0, '36900000.00', '梁晨', 100],
    ['新城大道雨污分流改造', '市政道路', '临江新城投资开发有限公司', 0, '31200000.00', '欧阳振华', 4, 1],
    ['澄湖置业售楼中心装饰', '装饰装修', '澄湖置业有限公司', 0, '4280000.00', '袁磊', 3, 1],
    [
      '云溪区文体中心及配套地下停车场建设工程（含室外管网与景观）',
      '房屋建筑',
      '云溪区教育局',
      0,
      '128600000.00',
      '高伟',
      3,
      1,
    ],
    ['临江老街立面整治', '装饰装修', '临江新城投资开发有限公司', 0, '6750000.00', '梁晨', 2, -1],
    ['开发区标准厂房四期', '房屋建筑', '临江新城投资开发有限公司', 0, '54300000.00', '高伟', 1, 0],
  ].map(
    (
      [project_name, project_type, owner_unit, project_status, project_money, manager_id, days, state = 99],
      index,
    ) => ({
      project_name,
      project_number: `XM-${day(-Number(days)).slice(0, 4)}-${String(index + 1).padStart(3, '0')}`,
      project_type,
      owner_unit,
      project_status,
      project_money,
      manager_id,
      property: index % 4 === 3 ? '1' : '0',
      joint_unit: index % 4 === 3 ? '青禾建设发展有限公司' : '',
      bidding_type: index % 3 ? '公开招标' : '邀请招标',
      risk_grade: String(index % 3),
      location: '江苏省/苏州市/姑苏区',
      principal: '黄志强',
      duration: project_status === 3 ? '180' : '365',
      createtime: `${day(-Number(days))} 09:30:00`,
      approve_status: state,
      use_cert: [certificates[String(project_name)] ?? []].flatMap(([admin_cert_id, type_name]) =>
        admin_cert_id
          ? {
              type: 2,
              admin_cert_id,
              admin_id: manager_id,
              type_name,
              cert_station: 1,
              is_lock: 1,
              staff_cert_cost: '1500.00',
              start_use_time: day(-Number(days)),
              may_end_time: day(365 - Number(days)),
              remark: '',
            }
          : [],
      ),
      warning: index === 2 ? `停工预警：「${project_name}」停工已超过30天` : '',
    }),
  ),
})

export default revisable(project, {
  marking: 'project_update',
  name: '项目修订',
  of: 'project_id',
  seeds: [
    ['临江科创中心机电安装', '业主增加地下室排风系统，工程造价相应核增', 99],
    ['云溪河防洪堤加固', '河道管理处要求调整施工范围，项目概况与工期按会议纪要修订', 1],
  ],
})
