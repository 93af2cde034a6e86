import { certificateUses, heldBy } from '../certificates'
import {
  type Call,
  type Data,
  date,
  defineType,
  files,
  image,
  input,
  only,
  pick,
  radio,
  remark,
  select,
} from '../define'

/** Fields that only the person and the users who manage the staff archive can read. */
const personal = [
  'id_number',
  'native_place',
  'present_address',
  'urgent_contact',
  'urgent_phone',
  'bank_opening',
  'bank_account',
  'social_security',
  'marriage',
  'politics_visage',
  'remark',
  'attachment_id',
]
const mayRead = (user: Data, call: Call) =>
  user.id === call.session.user || call.may('personnel/Staff/archive')

const firm = defineType({
  marking: 'firm',
  name: '公司',
  title: 'name',
  tree: true,
  refers: { pid: 'firm' },
  seeds: [
    {
      id: 1,
      name: '澜岳建设集团有限公司',
      status: 1,
      children: [
        { id: 2, name: '澜岳市政工程有限公司', status: 1 },
        { id: 3, name: '澜岳装饰工程有限公司', status: 1 },
      ],
    },
  ],
})

const department = defineType({
  marking: 'department',
  name: '部门',
  title: 'name',
  tree: true,
  refers: { pid: 'department' },
  seeds: [
    { name: '总经办', firm_id: 1 },
    {
      name: '工程管理部',
      firm_id: 1,
      children: [
        { name: '第一项目部', firm_id: 1 },
        { name: '第二项目部', firm_id: 1 },
      ],
    },
    { name: '市场经营部', firm_id: 1 },
    { name: '财务部', firm_id: 1 },
    { name: '人事行政部', firm_id: 1 },
    { name: '物资设备部', firm_id: 1 },
    { name: '质量安全部', firm_id: 1 },
    { name: '市政工程部', firm_id: 2 },
    { name: '市政综合办公室', firm_id: 2 },
    { name: '装饰工程部', firm_id: 3 },
    { name: '装饰设计部', firm_id: 3 },
  ],
})

type Person = [
  name: string,
  sex: 1 | 2,
  department_id: string,
  post: string,
  account: string,
  ...rights: string[],
]

const applying = (...modules: string[]) => modules.flatMap(module => [`${module}/add`, `${module}/edit`])

/** The rights of all employees: to apply for these, and to see their own applications. */
const everybody = applying(
  'personnel/attendance',
  'personnel/seal/sealApply',
  'personnel/car/apply',
  'personnel/goodsBuy/officeGoodsPull',
  'financeManagement/pay/firmReimbursePay',
  'financeManagement/pay/projectReimbursePay',
  'financeManagement/imprest/imprestApply',
  'financeManagement/imprest/imprestRefund',
)

/** The rights of departments. */
const site = ['projectManagement', 'contract', 'sceneMan', 'labourService', 'progress']
const money = ['financeManagement', 'tender/tenderMoney', 'basicInformation/finance', 'statement']
const tendering = [
  'tender',
  'enterpriseLicense',
  'personnelCertificate/licenseApply',
  'personnelCertificate/certificateManagement',
  'financeManagement/bidMoney',
]
/** The rights to most modules, but not to personal matters of colleagues, such as salaries, leave and claims. */
const clerk = [
  ...site,
  ...['tender', 'enterpriseLicense', 'basicInformation', 'statement'],
  ...['board', 'receipt', 'invoice', 'account', 'trade', 'deploy', 'margin', 'bidMoney'].map(
    module => `financeManagement/${module}`,
  ),
  ...['projectPay', 'everydayPay', 'billsPay'].map(module => `financeManagement/pay/${module}`),
  'financeManagement/imprest/imprestRefund',
  ...['talents', 'inform', 'seal', 'car', 'goodsBuy', 'Staff/sign'].map(module => `personnel/${module}`),
  ...['certificateList', 'certificateInquire', 'certChart', 'licenseApply', 'certificateManagement'].map(
    module => `personnelCertificate/${module}`,
  ),
  ...applying('personnel/payroll', 'personnelCertificate/certificateAccountManagement'),
]
const staff: readonly Person[] = [
  ['周明远', 1, '人事行政部', '系统管理员', 'admin', '*', 'allDel'],
  ['李晓峰', 1, '工程管理部', '项目专员', 'staff', ...clerk],
  ['王建国', 1, '工程管理部', '部门经理', 'manager', '*', 'allDel'],
  ['陈志远', 1, '总经办', '总经理', 'director', '*', 'allDel'],
  ['刘婷', 2, '财务部', '财务经理', '13800010005', ...money],
  ['赵丽娟', 2, '财务部', '会计', '13800010006', ...money],
  ['孙浩', 1, '财务部', '出纳', '13800010007', 'financeManagement'],
  ['吴敏', 2, '人事行政部', '人事主管', '13800010008', 'personnel', 'personnelCertificate'],
  [
    '郑雅文',
    2,
    '人事行政部',
    '行政专员',
    '13800010009',
    'personnel/seal',
    'personnel/car',
    'personnel/inform',
  ],
  ['黄志强', 1, '市场经营部', '经营经理', '13800010010', 'contract', ...tendering],
  ['何雨桐', 2, '市场经营部', '投标专员', '13800010011', ...tendering],
  ['高伟', 1, '第一项目部', '项目经理', '13800010012', ...site],
  ['罗军', 1, '第一项目部', '施工员', '13800010013', ...site],
  ['梁晨', 1, '第二项目部', '项目经理', '13800010014', ...site],
  ['宋佳怡', 2, '第二项目部', '资料员', '13800010015', ...site],
  ['唐勇', 1, '物资设备部', '物资经理', '13800010016', 'sceneMan', 'basicInformation/project'],
  ['韩雪', 2, '物资设备部', '采购员', '13800010017', 'sceneMan/material', 'contract/procurement'],
  ['冯刚', 1, '质量安全部', '安全总监', '13800010018', 'sceneMan/safety', 'sceneMan/quality'],
  ['董洁', 2, '质量安全部', '质检员', '13800010019', 'sceneMan/quality'],
  ['欧阳振华', 1, '市政工程部', '项目经理', '13800010020', ...site],
  ['程晓东', 1, '市政工程部', '技术负责人', '13800010021', ...site],
  ['曹琳', 2, '市政综合办公室', '办公室主任', '13800010022', 'personnel'],
  ['袁磊', 1, '装饰工程部', '项目经理', '13800010023', ...site],
  ['邓紫薇', 2, '装饰设计部', '设计师', '13800010024'],
]
const firmOf = (department: string) =>
  department.startsWith('市政') ? 2 : department.startsWith('装饰') ? 3 : 1

const certificatesOf = ({ id }: Data, call: Call) =>
  heldBy(call, id).map(certificate =>
    only(certificate, ['id', 'use_status', 'type_name', 'number', 'cert_status']),
  )
const user = defineType({
  marking: 'admin_user',
  name: '员工',
  api: '/admin/user',
  right: { see: '' },
  title: 'username',
  form: [
    input('username', '员工名称', { required: true }),
    radio('sex', '性别', ['未知', '男', '女']),
    pick('firm_id', '所属公司', 'firm'),
    pick('department_id', '所属部门', 'department'),
    input('phone', '手机号'),
    input('email', '电子邮箱'),
    input('id_number', '身份证号'),
    radio('politics_visage', '政治面貌', { 1: '群众', 2: '党员' }),
    radio('marriage', '婚姻情况', { 1: '未婚', 2: '已婚' }),
    input('native_place', '籍贯'),
    input('academy', '毕业院校'),
    input('specialty', '所学专业'),
    select('education', '学历', ['不限', '高中', '大专', '本科', '研究生']),
    input('present_address', '现住地址'),
    input('urgent_contact', '紧急联系人'),
    input('urgent_phone', '紧急联系人电话'),
    date('entry_time', '入职时间'),
    date('official_time', '转正时间'),
    input('bank_opening', '开户行'),
    input('bank_account', '银行账户'),
    radio('is_social_security', '社保状态', ['无', '有']),
    input('social_security', '社保账户'),
    date('social_start_time', '社保开始时间'),
    select('on_job_status', '在职状态', { 1: '全职', 2: '离职', 3: '兼职' }),
    date('leave_time', '离职时间'),
    image('photo', '照片'),
    remark(),
    files(),
  ],
  search: ['username', 'firm_id', 'department_id', 'on_job_status'],
  derived: {
    departmen_name: user => user.department_name,
    cert_list: (user, call) => (mayRead(user, call) ? certificatesOf(user, call) : []),
    use_cert_list: (user, call) =>
      mayRead(user, call) ? certificateUses(call).filter(use => Number(use.admin_id) === user.id) : [],
    ...Object.fromEntries(
      personal.map(field => [field, (user: Data, call: Call) => (mayRead(user, call) ? user[field] : '')]),
    ),
  },
  kept: () => '员工不能删除，请登记为离职',
  seeds: staff.map(([username, sex, department_id, post, account, ...rights], index) => ({
    username,
    sex,
    department_id,
    firm_id: firmOf(department_id),
    post,
    login: account,
    rights: [...everybody, ...rights],
    phone: account.length === 11 ? account : `1380001000${index + 1}`,
    email: index % 3 ? '' : `${account}@lanyue.example`,
    politics_visage: index % 3 ? 1 : 2,
    marriage: index % 4 ? 2 : 1,
    native_place: '江苏苏州',
    id_number: `320500${1975 + index}0312${1000 + index * 37}`,
    present_address: '临江市开发区锦绣花园',
    bank_opening: '临江商业银行开发区支行',
    bank_account: `62170000000010${10000 + index}`,
    social_security: `S3205${100000 + index}`,
    academy: '江南理工学院',
    specialty: '工程管理',
    education: index % 5 ? 3 : 4,
    is_social_security: 1,
    social_start_time: `20${15 + (index % 9)}-06-01`,
    official_time: `20${15 + (index % 9)}-06-01`,
    on_job_status: 1,
    entry_time: `20${15 + (index % 9)}-03-01`,
    creator: 'admin',
  })),
})

export default [firm, department, user]
