import { date, dateRange, day, defineType, files, input, radio, remark } from '../define'

export default defineType({
  marking: 'license_record',
  name: '备案信息',
  api: '/licensecert/record',
  approval: true,
  title: 'platform',
  form: [
    input('platform', '平台', { required: true }),
    input('location', '备案地/单位', { required: true }),
    input('account', '账户'),
    radio('is_ca', '是否有CA锁', ['否', '是'], { value: '0' }),
    input('storage_place', '存放地点'),
    date('end_time', '有效期至'),
    remark(),
    files(),
  ],
  search: ['platform', 'location', 'account', 'is_ca', dateRange('end_time', '有效期'), 'firm_id'],
  seeds: [
    ['江苏省公共资源交易平台', '江苏省住房和城乡建设厅', 'lanyue_js', '市场经营部保险柜', 300, 99],
    ['临江市公共资源交易平台', '临江市公共资源交易中心', 'lanyue_lj', '投标专员处', 45, 99],
    ['云溪区小额工程交易平台', '云溪区住房和城乡建设局', 'lanyue_yx', '', 210, 1],
  ].map(([platform, location, account, storage_place, days, approve_status]) => ({
    platform,
    location,
    account,
    is_ca: storage_place ? 1 : 0,
    storage_place,
    end_time: day(Number(days)),
    creator: '何雨桐',
    approve_status,
  })),
})
