import { needFreeForApplication, useFields } from '../certificates'
import { type Call, type Data, day, defineType, files, input, pick, radio, refuse, remark } from '../define'

const application = defineType({
  marking: 'certificate_apply',
  name: '用证申请',
  api: '/licensecert/apply',
  approval: true,
  title: 'project_name',
  form: [
    radio('type', '用证类型', { 1: '报建用证', 2: '投标转报建用证' }, { required: true }),
    pick('project_id', '项目名称', ['project_list', 'tender_project'], { required: true }),
    remark(),
    files(),
  ],
  search: ['project_id', 'creator', 'approve_status', 'createtime'],
  lines: {
    use_cert: useFields,
  },
  names: { admin_id: 'username' },
  derived: {
    use_end_time: ({ use_cert }) =>
      use_cert
        .map(({ may_end_time }: Data) => may_end_time)
        .sort()
        .at(-1),
  },
  limits: needFreeForApplication,
  seeds: [
    [1, '滨河路道路提升改造', 99, ['冯刚', 'C证', 'LY20260006', 4, 1]],
    [2, '云溪区职业学校实训楼', 99, ['程晓东', '高级工程师', 'LY20260005', 2, 0]],
    [
      2,
      '临江市人民医院住院楼扩建',
      1,
      ['程晓东', '高级工程师', 'LY20260005', 2, 0],
      ['罗军', '施工员', 'LY20260007', 3, 0],
    ],
  ].map(([type, project_id, approve_status, ...certificates]) => ({
    type,
    project_id,
    approve_status,
    creator: '何雨桐',
    use_cert: (certificates as [string, string, string, number, number][]).map(
      ([admin_id, type_name, admin_cert_id, cert_station, is_lock]) => ({
        admin_id,
        type_name,
        admin_cert_id,
        cert_station,
        is_lock,
        staff_cert_cost: '800.00',
        start_use_time: day(),
        may_end_time: day(300),
        remark: '',
      }),
    ),
  })),
})

/** The history of an account with a new entry for a changed password. The old password isn't kept. */
const change = (call: Call, { account_record }: Data) => [
  { creator: call.session.user, createtime: call.now, old_password: '******' },
  ...account_record,
]

/** The right to read passwords: those who manage the accounts sign in with them. */
const keeper = 'personnelCertificate/certificateAccountManagement/edit'

const account = defineType({
  marking: 'custom_certificate_account',
  name: '证书账号',
  api: '/licensecert/cert_account',
  title: 'platform',
  form: [
    pick('admin_id', '人员', 'admin_user', { required: true }),
    input('platform', '平台', { required: true }),
    input('account', '账号', { required: true }),
    input('password', '密码', { required: true }),
    input('phone', '电话', { required: true }),
    remark(),
    files(),
  ],
  search: ['admin_id', 'platform', 'account', 'createtime'],
  lines: { account_record: [pick('creator', '修改人', 'admin_user')] },
  names: { admin_id: 'admin_name' },
  state: { account_record: [] },
  derived: {
    username: account => account.admin_name,
    can_delete: account => Number(account.btn.is_del),
    password: ({ password }, call) => (call.may(keeper) ? password : ''),
  },
  reads: {
    list: call => {
      const accounts = call.shown('custom_certificate_account').map(account => ({ ...account, password: '' }))
      return call.page(accounts, call.body, call.kinds.get('custom_certificate_account'))
    },
  },
  beforeSave: (account, call, before) => {
    if (before && before.password !== account.password) account.account_record = change(call, account)
  },
  actions: {
    pass: call => {
      const { id, password } = call.body
      if (!password) refuse('请先输入密码')
      const account = call.record('custom_certificate_account', id)
      call.change(account, { password, account_record: change(call, account) })
    },
  },
  seeds: [
    ['高伟', '省建筑市场监管平台', 'gaowei2026'],
    ['梁晨', '住建部执业资格注册系统', 'liangchen'],
  ].map(([admin_id, platform, account], index) => ({
    admin_id,
    platform,
    account,
    password: 'trial-only',
    phone: `1380001001${index ? 4 : 2}`,
    creator: '吴敏',
    createtime: `${day(-120)} 10:20:00`,
    account_record: index
      ? []
      : [{ creator: '吴敏', createtime: `${day(-90)} 16:05:00`, old_password: '******' }],
  })),
})

export default [application, account]
