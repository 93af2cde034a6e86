import {
  date,
  day,
  defineDictionary,
  defineType,
  files,
  image,
  input,
  pick,
  radio,
  remark,
  select,
} from '../define'

const types = defineDictionary('license_type', '证照类别', 'enterpriseLicense/licensesClassification', [
  '营业执照',
  '资质证书',
  '安全生产许可证',
  '体系认证',
  '荣誉证书',
])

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
  seeds: [
    ['建筑工程施工总承包壹级', '资质证书', 'D132050001', day(640)],
    ['安全生产许可证', '安全生产许可证', '苏JZ安许证字2024-050001', day(21)],
    ['质量管理体系认证证书', '体系认证', '00124Q30001R0M', day(-9)],
    ['营业执照', '营业执照', '91320500MA1WXXXX01', ''],
  ].map(([title, type_id, number, last_time]) => ({
    title,
    type_id,
    number,
    last_time,
    long_valid: last_time ? 0 : 1,
    status: title?.startsWith('质量') ? 2 : 0,
    issue_time: '2024-05-16',
    creator: '黄志强',
  })),
})

export default [types, license]
