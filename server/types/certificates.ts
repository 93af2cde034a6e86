import { certificateUses, heldBy, heldCertificates, renew, specialtiesOf, statusOf } from '../certificates'
import {
  type Call,
  type Data,
  date,
  day,
  defineDictionaryType,
  defineType,
  fieldsOf,
  files,
  ids,
  input,
  linesOf,
  only,
  pick,
  remark,
  select,
} from '../define'

const right = 'personnelCertificate/certificateList'

const building = ['建筑工程', '市政公用工程', '机电工程', '公路工程']
const site = ['土建', '装饰装修', '设备安装', '市政']
/** Categories with their types, and the specialties of each. The app uses the ids of the categories. */
const categories: readonly [
  id: number,
  name: string,
  types: { readonly [name: string]: readonly string[] },
][] = [
  [
    88,
    '注册类证书',
    { 一级建造师: building, 二级建造师: building, 一级造价工程师: ['土木建筑工程', '安装工程'] },
  ],
  [89, '职称类证书', { 高级工程师: [...building, '工程管理'], 工程师: [...building, '工程管理'] }],
  [90, '三类人员证', { A证: [], B证: [], C证: ['机械类', '土建类', '综合类'] }],
  [91, '现场人员证', { 施工员: site, 质量员: site, 资料员: [] }],
  [92, '技工人员证', { 电工: [], 焊工: [] }],
  [93, '特种作业证', { 塔吊司机: [], 架子工: [] }],
]
const types = defineDictionaryType(
  'certificate_type',
  '证书类别',
  right,
  categories.map(([id, name, types]) => ({
    id,
    name,
    children: Object.entries(types).map(([name, specialties]) => ({
      name,
      status: 1,
      specialty: specialties.map(name => ({ name })),
    })),
  })),
)

const usesOf = ({ id }: Data, call: Call) =>
  certificateUses(call).filter(use => !use.is_over && String(use.admin_cert_id) === String(id))
/** 0: free, 1: in a tender, 2: on a project, 3: locked to a project, 4: locked to a tender. The strictest counts. */
function useStatus(certificate: Data, call: Call) {
  const codes = usesOf(certificate, call).map(({ type, is_lock }) =>
    type === 1 ? 2 + Number(is_lock) : Number(is_lock) ? 4 : 1,
  )
  return [3, 4, 2, 1].find(code => codes.includes(code)) ?? 0
}
const holderStatus = ({ admin_id }: Data, call: Call) =>
  certificateUses(call).some(use => !use.is_over && ids(admin_id).includes(Number(use.admin_id))) ? 2 : 1

/** Whether one of the dates has passed (`wanted` is 1), or comes within `wanted` days. */
const isDue = (dates: readonly string[], wanted: string) =>
  dates.some(date => date && (wanted === '1' ? date < day() : date >= day() && date <= day(Number(wanted))))
const datesOf = (certificate: Data, field: string): string[] =>
  certificate.specialty_list.map((held: Data) => held[field])

const search = (call: Call, certificates: readonly Data[], search_field: Data): Data[] =>
  call.page(certificates, { search_field, sort: 'asc' }, call.kinds.get('certificate_info')).list

/** The holders of the certificates that match the search. */
function people(call: Call) {
  const { search_field = {}, ...portion } = call.body
  const found = new Map<number, Data>()
  for (const certificate of search(call, call.all('certificate_info'), search_field))
    for (const id of ids(certificate.admin_id)) {
      const { username, id_number } = call.find('admin_user', id) ?? {}
      const person = found.get(id) ?? { id, admin_id: id, username, id_number, cert_list: [] }
      const { type_name, approve_status, creator, version, btn, specialty } = certificate
      const shown = { type_name, approve_status, creator, version, btn, specialty }
      person.cert_list.push({ id: certificate.id, ...shown })
      found.set(id, person)
    }
  return call.page([...found.values()], portion)
}

/** Whether a value meets a condition. An empty condition and `all` match everything. */
const isSame = (held: unknown, wanted: unknown, all = '0') =>
  ['', all].includes(String(wanted ?? '')) || String(held || 0) === String(wanted)

/** The fields of a matching certificate. Only a few, because the answer isn't paged. */
const matched = [
  ...['id', 'admin_id', 'username', 'id_number', 'type_name', 'specialty', 'cert_status', 'use_status'],
  ...['admin_status', 'admin_use_status', 'firm_name', 'departmen_name'],
]

/**
 * Finds the certificates that meet one of the conditions. With `filter_type` 1, their holder has to meet all of them.
 * `isNamed` compares a specialty with the requested one.
 */
const inquire = (isNamed: (specialty: string, wanted: string) => boolean) => (call: Call) => {
  const { filter_list, filter_type, on_job_status, use_status, education, is_social_security } = call.body
  const all = heldCertificates(call).filter(certificate => isSame(certificate.use_status, use_status, ''))
  const conditions = linesOf(filter_list)
    .map(({ type_id, specialty }) => ({ type_id, specialty: String(specialty ?? '').trim() }))
    .filter(({ type_id, specialty }) => Number(type_id) || specialty)
    .map(({ type_id, specialty }) => {
      const ofType = new Set(search(call, all, { type_id }).map(({ id }) => id))
      return (certificate: Data) =>
        ofType.has(certificate.id) &&
        (!specialty || certificate.specialty.some((held: Data) => isNamed(`${held.specialty}`, specialty)))
    })
  const holdsAll = ({ admin_id }: Data) => {
    const held = all.filter(certificate => String(certificate.admin_id) === String(admin_id))
    return conditions.every(meets => held.some(meets))
  }
  const found = all.filter(certificate => {
    const holder = call.find('admin_user', certificate.admin_id) ?? {}
    return (
      (!conditions.length || conditions.some(meets => meets(certificate))) &&
      (String(filter_type) !== '1' || holdsAll(certificate)) &&
      isSame(holder.on_job_status, on_job_status) &&
      isSame(holder.education, education) &&
      isSame(holder.is_social_security, is_social_security, '')
    )
  })
  return found.map(certificate => only(certificate, matched))
}

/** A person's certificates by category and type, and what they are used for. */
function folder(call: Call) {
  const { id, username, id_number, photo, photo_url } = call.record('admin_user', call.id)
  const held = heldBy(call, id)
  const holding = (pid: number) =>
    call.all('certificate_type', { pid }).flatMap(({ id, name }) => {
      const cert_info = held.filter(({ type_id }) => String(type_id) === String(id))
      return cert_info.length ? { id, name, cert_info } : []
    })
  return {
    admin_info: { username, id_number, photo, photo_url },
    cert_list: call.all('certificate_type').flatMap(({ id, name, pid }) => {
      const cert_list = pid ? [] : holding(id)
      return cert_list.length ? { id, name, cert_list } : []
    }),
    use_list: certificateUses(call).filter(({ admin_id }) => String(admin_id) === String(id)),
  }
}

const useStatuses = ['空闲', '投标在用(不锁证)', '报建在用(不锁证)', '报建在用(锁证)', '投标在用(锁证)']
function chart(call: Call) {
  const certificates = search(call, heldCertificates(call), { firm_id: call.body.firm_id })
  const count = (names: readonly string[], nameOf: (certificate: Data) => unknown) =>
    names.flatMap(name => {
      const count = certificates.filter(certificate => nameOf(certificate) === name).length
      return count ? { name, count } : []
    })
  return {
    type_count: count(
      categories.map(([, name]) => name),
      ({ category }) => call.find('certificate_type', category)?.name,
    ),
    use_count: count(useStatuses, ({ use_status }) => useStatuses[use_status]),
  }
}

/** Seeds. `days` and `inspection` are the days until the certificate and its yearly inspection are due. */
const held: readonly (readonly [
  holder: string,
  type: string,
  specialty: string,
  days: number,
  inspection?: number,
  approve_status?: number,
])[] = [
  ['高伟', '一级建造师', '建筑工程', 900, 240],
  ['梁晨', '一级建造师', '建筑工程', 700, 75],
  ['欧阳振华', '一级建造师', '市政公用工程', 560, 180],
  ['袁磊', '二级建造师', '建筑工程', 480, 25],
  ['程晓东', '高级工程师', '市政公用工程', 2400, 900],
  ['冯刚', 'C证', '综合类', 52, 52],
  ['罗军', '施工员', '土建', 610, 245],
  ['董洁', '质量员', '土建', 330, 140],
  ['宋佳怡', '资料员', '', 21],
  ['唐勇', '工程师', '机电工程', 1500, 400],
  ['高伟', 'B证', '', 410],
  ['罗军', '二级建造师', '市政公用工程', -12, -40],
  ['唐勇', '电工', '', 88],
  ['冯刚', '架子工', '', -6],
  ['董洁', '工程师', '建筑工程', 1600, 300, -1],
  ['梁晨', '高级工程师', '工程管理', 2200, 365, 1],
]

const ofHolder = fieldsOf('admin_user', 'admin_id')

/** Approved certificates can be edited, too: that renews them, and the renewal needs approval again. */
const unlessInApproval = ({ approve_status }: Data) => approve_status !== 1

/** The fields that keep their approved values until a renewal is approved. */
const approvedFields = [
  ...['type_id', 'type_name', 'category', 'admin_id', 'username', 'number', 'cert_name', 'issue_unit'],
  ...['expire_time', 'cert_status', 'specialty_list'],
]

const certificate = defineType({
  marking: 'certificate_info',
  right: {
    see: [right, 'personnelCertificate/licenseApply'],
    add: [`${right}/add`, 'enterpriseLicense/licenseList/add'],
  },
  name: '人员证书',
  api: '/licensecert/cert',
  approval: ['manager'],
  title: 'number',
  form: [
    pick('type_id', '证书类别', 'certificate_type', { required: true }),
    pick('admin_id', '人员姓名', 'admin_user', { required: true }),
    input('cert_name', '证书全称'),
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
  lines: {
    specialty_list: [
      input('specialty', '专业'),
      date('end_time', '有效期至'),
      date('year_end_time', '下次年检'),
    ],
  },
  names: { admin_id: 'username' },
  derived: {
    title: ({ username, type_name }) => `${username}_${type_name}`,
    category: ({ type_id }, call) => call.find('certificate_type', type_id)?.pid,
    specialty_list: specialtiesOf,
    specialty: ({ specialty_list }) => specialty_list,
    cert_status: statusOf,
    firm_id: ({ admin_id, firm_id }, call) => call.find('admin_user', admin_id)?.firm_id ?? firm_id,
    departmen_name: ofHolder('department_name'),
    id_number: ofHolder('id_number'),
    photo_url: ofHolder('photo_url'),
    admin_info: ({ admin_id }, call) =>
      ids(admin_id).map(id => ({ id, username: call.names('admin_user', id) })),
    use_status: useStatus,
    admin_use_status: holderStatus,
    admin_status: ({ admin_use_status }) => admin_use_status,
  },
  state: { held: '' },
  beforeSave: (certificate, _, before) => {
    renew(certificate, before, 'expire_time', 'cert_status')
    for (const held of certificate.specialty_list)
      renew(
        held,
        before?.specialty_list.find(({ id }: Data) => id === held.id),
        'end_time',
        'status',
      )
  },
  approved: (certificate, call) => call.change(certificate, { held: only(certificate, approvedFields) }),
  buttons: { is_edit: unlessInApproval },
  filters: {
    specialty: ({ specialty_list }, wanted) =>
      specialty_list.some(({ specialty }: Data) => specialty === wanted),
    status: ({ specialty_list, cert_status }, wanted) =>
      [cert_status, ...specialty_list.map(({ status }: Data) => status)].map(String).includes(wanted),
    valid_over: (certificate, wanted) =>
      isDue([certificate.expire_time, ...datesOf(certificate, 'end_time')], wanted),
    year_over: (certificate, wanted) => isDue(datesOf(certificate, 'year_end_time'), wanted),
  },
  reads: {
    'list/app': people,
    // The picker sends a part of a specialty's name, the matching page a whole one.
    'inquire/list': inquire((specialty, wanted) => specialty.includes(wanted)),
    'inquire/list/app': inquire((specialty, wanted) => specialty === wanted),
    folder: [right, folder],
    chart,
  },
  seeds: held.map(([admin_id, type_id, specialty, days, inspection, approve_status = 99], index) => ({
    admin_id,
    type_id,
    number: `LY2026${String(index + 1).padStart(4, '0')}`,
    issue_unit: '江苏省住房和城乡建设厅',
    save_address: '人事行政部档案柜',
    expire_time: specialty ? '' : day(days),
    specialty_list: specialty
      ? [{ specialty, status: 0, end_time: day(days), year_end_time: day(inspection) }]
      : [],
    creator: '吴敏',
    createtime: `${day(approve_status === 99 ? -400 : -2)} 10:20:00`,
    approve_status,
  })),
})

export default [types, certificate]
