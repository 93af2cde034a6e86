import { renew } from '../certificates'
import {
  type Call,
  type Data,
  date,
  day,
  defineDictionaryType,
  defineType,
  files,
  image,
  input,
  pick,
  radio,
  refuse,
  remark,
  select,
} from '../define'

const types = defineDictionaryType('license_type', '证照类别', 'enterpriseLicense/licensesClassification', [
  '营业执照',
  '资质证书',
  '安全生产许可证',
  '体系认证',
  '荣誉证书',
])

const isLong = ({ long_valid }: Data) => Number(long_valid) === 1
const isOver = (license: Data) => !isLong(license) && license.last_time !== '' && license.last_time < day()
const isDue = (license: Data) =>
  !isLong(license) && license.last_time >= day() && license.last_time <= day(30)

/** The number of licenses of each type. */
const count = (licenses: readonly Data[], call: Call) =>
  call.all('license_type').flatMap(({ id, name }) => {
    const count = licenses.filter(({ type_id }) => String(type_id) === String(id)).length
    return count ? { name, count } : []
  })

const license = defineType({
  marking: 'license_info',
  name: '企业证照',
  api: '/licensecert/license',
  form: [
    input('title', '证照名称', { required: true }),
    pick('type_id', '证照分类', 'license_type', { required: true }),
    pick('firm_id', '所属公司', 'firm', { required: true }),
    input('number', '证照编号'),
    date('issue_time', '发证日期'),
    radio('long_valid', '是否长期有效', ['否', '是'], { value: '0' }),
    date('last_time', '到期时间'),
    select('status', '证照状态', ['在册', '借出', '到期'], { value: '0' }),
    image('photo', '封面图'),
    remark(),
    files(),
  ],
  beforeSave: (license, _, before) => {
    const { issue_time, last_time } = license
    if (last_time && last_time < issue_time) refuse('到期时间不能早于发证日期')
    renew(license, before, 'last_time', 'status', 2)
  },
  derived: {
    status: license => Number(license.status) || (isOver(license) ? 2 : 0),
  },
  filters: {
    expire_status: (license, wanted) =>
      wanted === '1' ? isDue(license) : wanted === '2' ? isOver(license) : true,
  },
  reads: {
    chart: call => {
      const { firm_id } = call.body
      const kind = call.kinds.get('license_info')
      const licenses = call.page(call.all('license_info'), { search_field: { firm_id } }, kind).list
      return { type_count: count(licenses, call), expire_count: count(licenses.filter(isOver), call) }
    },
  },
  seeds: [
    ['建筑工程施工总承包壹级', '资质证书', 'D132050001', day(640)],
    ['安全生产许可证', '安全生产许可证', '苏JZ安许证字2024-050001', day(21)],
    ['质量管理体系认证证书', '体系认证', '00124Q30001R0M', day(-9)],
    ['营业执照', '营业执照', '91320500MA1WXXXX01', ''],
    ['市政公用工程施工总承包贰级', '资质证书', 'D232050117', day(16), '澜岳市政工程有限公司', 1],
  ].map(([title, type_id, number, last_time, firm_id = '澜岳建设集团有限公司', status = 0]) => ({
    title,
    type_id,
    number,
    last_time,
    long_valid: last_time ? 0 : 1,
    firm_id,
    status,
    issue_time: '2024-05-16',
    creator: '黄志强',
    createtime: `${day(-400)} 10:20:00`,
  })),
})

export default [types, license]
