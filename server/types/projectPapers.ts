import {
  check,
  date,
  dateRange,
  day,
  defineType,
  files,
  fixed,
  input,
  money,
  needSameProject,
  number,
  ofProject,
  partner,
  pick,
  radio,
  refuse,
  remark,
  select,
  sum,
  textarea,
  year,
} from '../define'

const visa = defineType({
  marking: 'project_visa',
  name: '签证变更',
  api: '/project/visa',
  readers: ['statement/finance/buildCon'],
  approval: true,
  title: 'visa_code',
  form: [
    ofProject,
    radio('visa_type', '签证类型', { 1: '现场签证', 2: '设计变更' }, { required: true, value: '1' }),
    input('visa_code', '签证编号', { required: true }),
    money('change_money', '变更金额(元)', { signed: true }),
    date('visa_time', '签证日期', { required: true }),
    pick('manager_id', '项目经理', 'admin_user'),
    pick('owner_unit', '建设单位', partner),
    pick('construction_contract', '施工合同', 'construction_contract'),
    remark(),
    files(),
  ],
  beforeSave: (visa, call) =>
    needSameProject('施工合同', call.find('construction_contract', visa.construction_contract), visa),
  seeds: [
    ['临江新城三期安置房', 1, '011', '86400.00', 45, '高伟', '临江新城投资开发有限公司', 99],
    ['临江新城三期安置房', 2, '017', '215000.00', 6, '高伟', '临江新城投资开发有限公司', 1],
    ['云溪区第二实验小学', 1, '014', '', 20, '梁晨', '云溪区教育局', 99],
  ].map(([project_id, visa_type, number, change_money, days, manager_id, owner_unit, approve_status]) => ({
    project_id,
    visa_type,
    visa_code: `QZ-${day(-Number(days)).slice(0, 4)}-${number}`,
    change_money,
    visa_time: day(-Number(days)),
    manager_id,
    owner_unit,
    construction_contract: `${project_id}施工总承包合同`,
    approve_status,
    creator: manager_id,
  })),
})

const protocol = defineType({
  marking: 'insourcing_protocol',
  name: '内包协议',
  api: '/project/insourcing/protocol',
  approval: true,
  form: [
    input('protocol_name', '协议名称', { required: true }),
    ofProject,
    select('protocol_type', '协议类型', { 1: '年度合作协议', 2: '单项目合作协议' }, { value: '2' }),
    year('protocol_year', '协议年份'),
    pick('joint_unit', '联营单位', partner, { required: true }),
    pick('principal', '内包责任人', 'admin_user', { required: true }),
    fixed('deduct_money', '扣款合计(元)'),
    remark(),
    files(),
  ],
  search: [
    'protocol_name',
    'project_id',
    'protocol_type',
    'joint_unit',
    'principal',
    pick('operator_man', '签订人', 'admin_user'),
    select('signer_status', '签订状态', ['未签订', '已签订']),
    'firm_id',
    'approve_status',
    'createtime',
  ],
  lines: { protocol_cost: [money('total_deduction', '扣款金额', { signed: true })] },
  state: { signer_status: 0, operator_man: '', signer_time: '' },
  beforeSave: protocol => {
    protocol.deduct_money = sum(protocol.protocol_cost, 'total_deduction')
  },
  actions: {
    signed: call => {
      const { id, operator_man = '', signer_time = '' } = call.body
      const protocol = call.record('insourcing_protocol', id)
      if (protocol.approve_status !== 99) refuse('审批通过的协议才能签订')
      if (Number(protocol.signer_status) === 1) refuse('该协议已签订')
      check(date('signer_time', '签订日期'), signer_time)
      call.change(protocol, { signer_status: 1, operator_man, signer_time })
    },
  },
  seeds: [
    { protocol_name: '年度合作协议', protocol_type: 1, signer_status: 1, days: 250 },
    { protocol_name: '门诊楼装修内包协议', protocol_type: 2, signer_status: 0, days: 12 },
    { protocol_name: '门诊楼保修期内包协议', protocol_type: 2, signer_status: 0, days: 0, approve_status: 1 },
  ].map(({ days, signer_status, ...protocol }) => ({
    ...protocol,
    project_id: '临江市人民医院门诊楼装修',
    protocol_year: day(-days).slice(0, 4),
    joint_unit: '青禾建设发展有限公司',
    principal: '袁磊',
    signer_status,
    operator_man: signer_status ? '黄志强' : '',
    signer_time: signer_status ? day(-days) : '',
    createtime: `${day(-days - 3)} 14:30:00`,
    deduct_money: '486500.50',
    protocol_cost: [
      { cost_type: '管理费', total_deduction: '468000', remark: '按合同价的3%计取' },
      { cost_type: '工伤保险', total_deduction: '18500.5', remark: '' },
    ],
    creator: '黄志强',
  })),
})

const log = defineType({
  marking: 'construction_log',
  name: '施工日志',
  api: '/project/construction',
  title: 'content',
  form: [
    date('construction_time', '施工日期', { required: true }),
    pick('project_id', '关联项目', 'project_list', { required: true }),
    input('principal', '施工负责人', { required: true }),
    number('man_number', '施工人数(人)', { required: true }),
    input('weather', '天气情况'),
    number('temp', '温度', { signed: true }),
    textarea('content', '施工内容'),
    textarea('case', '进度情况'),
    remark(),
    files(),
  ],
  seeds: [
    ['临江新城三期安置房', '罗军', 38, '小雨', 0, '室内砌体施工，室外作业暂停。', 2],
    ['临江新城三期安置房', '罗军', 46, '晴', 24, '1号楼八层梁板钢筋绑扎；2号楼六层模板拆除。', 1],
    ['云溪区第二实验小学', '宋佳怡', 27, '多云', 21, '教学楼三层模板安装。', 1],
  ].map(([project_id, principal, man_number, weather, temp, content, days]) => ({
    project_id,
    principal,
    man_number,
    weather,
    temp,
    content,
    case: '按计划推进',
    construction_time: day(-Number(days)),
    creator: principal,
    createtime: `${day(-Number(days))} 18:10:00`,
  })),
})

const camera = defineType({
  marking: 'project_monitoring',
  name: '现场监控',
  api: '/wisdom/site/monitoring',
  calls: { deletes: 'nested' },
  title: 'camera_name',
  form: [
    pick('project_id', '关联项目', 'project_list', { required: true }),
    input('camera_name', '所在位置', { required: true }),
    input('device_serial', '设备序列号', { required: true }),
    radio('status', '状态', ['禁用', '启用'], { required: true, value: '1' }),
    remark(),
    files(),
  ],
  search: ['project_id', 'device_serial', 'status', dateRange('use_time', '登记时间'), 'firm_id'],
  seeds: [
    ['临江新城三期安置房', '东门出入口', 'CAM7120458', 1, 150],
    ['临江新城三期安置房', '1号楼塔吊', 'CAM7120461', 1, 120],
    ['云溪区第二实验小学', '材料堆场', 'CAM7120533', 0, 90],
  ].map(([project_id, camera_name, device_serial, status, days]) => ({
    project_id,
    camera_name,
    device_serial,
    status,
    creator: '冯刚',
    createtime: `${day(-Number(days))} 11:20:00`,
  })),
})

export default [visa, protocol, log, camera]
