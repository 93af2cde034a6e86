import {
  type Call,
  type Data,
  date,
  day,
  defineDictionary,
  defineType,
  files,
  input,
  linesOf,
  pick,
  remark,
  select,
} from '../define'

const names = (...types: string[]) => types.map(name => ({ name, status: 1 }))
const types = defineDictionary('certificate_type', '证书类别', 'personnelCertificate/certificateList', [
  { id: 88, name: '注册类证书', children: names('一级建造师', '二级建造师', '一级造价工程师') },
  { id: 89, name: '职称类证书', children: names('高级工程师', '工程师') },
  { id: 90, name: '三类人员证', children: names('A证', 'B证', 'C证') },
  { id: 91, name: '现场人员证', children: names('施工员', '质量员', '资料员') },
  { id: 92, name: '技工人员证', children: names('电工', '焊工') },
  { id: 93, name: '特种作业证', children: names('塔吊司机', '架子工') },
])

/** 3: filed for a project and locked to it, 2: filed only, 0: free. */
function useOf({ id }: Data, call: Call) {
  const open = call.all('project_list', { approve_status: 99, project_status: '0,1,2' })
  const use = open.flatMap(project => project.use_cert).find(use => use.admin_cert_id === id)
  if (!use) return 0
  return Number(use.is_lock) ? 3 : 2
}

/** An empty condition is met by all; so is 0 where no code has that value. */
const isSame = (held: unknown, wanted: unknown, all = '0') =>
  ['', all].includes(String(wanted ?? '')) || String(held || 0) === String(wanted)
const meets =
  (certificate: Data) =>
  ({ type_id, specialty = '' }: Data) =>
    (isSame(certificate.type_id, type_id) || isSame(certificate.category, type_id)) &&
    (!specialty || certificate.specialty_list.some((held: Data) => `${held.specialty}`.includes(specialty)))

/** Certificates that meet one of the conditions, or whose holders meet them all. */
function inquire(call: Call) {
  const { filter_list, filter_type, on_job_status, use_status, education, is_social_security } = call.body
  const conditions = linesOf(filter_list)
  const all = call.all('certificate_info')
  return all.filter(certificate => {
    const holder = call.find('admin_user', certificate.admin_id) ?? {}
    const held = all.filter(({ admin_id }) => admin_id === certificate.admin_id)
    return (
      conditions.some(meets(certificate)) &&
      (String(filter_type) !== '1' ||
        conditions.every(condition => held.some(own => meets(own)(condition)))) &&
      isSame(holder.on_job_status, on_job_status) &&
      isSame(holder.education, education) &&
      isSame(holder.is_social_security, is_social_security, '') &&
      isSame(certificate.use_status, use_status, '')
    )
  })
}

const certificate = defineType({
  marking: 'certificate_info',
  name: '人员证书',
  api: '/licensecert/cert',
  title: 'number',
  form: [
    pick('type_id', '证书类别', 'certificate_type', { required: true }),
    pick('admin_id', '人员姓名', 'admin_user', { required: true }),
    input('number', '证书编号'),
    input('issue_unit', '发证机关'),
    date('expire_time', '有效期至'),
    select('cert_status', '证书状态', ['正常', '过期', '转出', '注销', '遗失', '办理中', '停用'], {
      value: '0',
    }),
    input('save_address', '纸质存放地'),
    remark(),
    files(),
  ],
  lines: { specialty_list: [] },
  names: { admin_id: 'username' },
  derived: {
    category: ({ type_id }, call) => call.find('certificate_type', type_id)?.pid,
    departmen_name: ({ admin_id }, call) => call.find('admin_user', admin_id)?.department_name,
    photo_url: ({ admin_id }, call) => call.find('admin_user', admin_id)?.photo_url,
    use_status: useOf,
    admin_use_status: ({ use_status }) => (use_status ? 2 : 1),
    admin_status: ({ admin_use_status }) => admin_use_status,
  },
  reads: { 'inquire/list': inquire },
  seeds: [
    ['高伟', '一级建造师', '建筑工程'],
    ['梁晨', '一级建造师', '建筑工程'],
    ['欧阳振华', '一级建造师', '市政公用工程'],
    ['袁磊', '二级建造师', '建筑工程'],
    ['程晓东', '高级工程师', '市政公用工程'],
    ['冯刚', 'C证', ''],
    ['罗军', '施工员', '土建'],
    ['董洁', '质量员', '土建'],
    ['宋佳怡', '资料员', ''],
  ].map(([admin_id, type_id, specialty], index) => ({
    admin_id,
    type_id,
    number: `LY2026${String(index + 1).padStart(4, '0')}`,
    issue_unit: '江苏省住房和城乡建设厅',
    expire_time: day(900),
    specialty_list: specialty ? [{ specialty, status: 0, end_time: day(900) }] : [],
    creator: '吴敏',
  })),
})

export default [types, certificate]
