import { defineType, files, input, pick, radio, remark } from '../define'

const partner = 'basicInfo_relationalCompany_list1'

export default defineType({
  marking: 'tender_project',
  name: '投标立项',
  api: '/tender/project',
  approval: true,
  form: [
    input('project_name', '项目名称', { required: true }),
    pick('project_type', '项目类型', 'project_type', { required: true }),
    pick('owner_unit', '建设单位', partner, { required: true }),
    radio('property', '项目属性', ['自营', '联营', '未知'], { value: '0' }),
    input('location', '项目地点', { kind: 'location', props: { isSlot: true } }),
    pick('bidding_type', '招标方式', 'bidding_type'),
    radio('bid_open_type', '开标方式', ['线上', '线下', '未知'], { value: '0' }),
    pick('joint_unit', '联营单位', partner),
    pick('principal', '业务负责人', 'admin_user', { required: true }),
    remark(),
    files(),
  ],
  refers: { tender_type: 'tender_type', bid_clerk: 'admin_user', tender_file: 'file' },
  range: 'tender_time',
  buttons: { is_update: project => project.approve_status === 99 },
  filters: { is_update: project => project.btn.is_update },
  seeds: [
    ['临江高铁站前广场', '市政道路', '临江新城投资开发有限公司', 99],
    ['云溪区职业学校实训楼', '房屋建筑', '云溪区教育局', 99],
    ['临江市人民医院住院楼扩建', '房屋建筑', '临江市人民医院', 99],
    ['澄湖湿地公园二期', '园林绿化', '澄湖置业有限公司', 1],
  ].map(([project_name, project_type, owner_unit, approve_status], index) => ({
    project_name,
    project_type,
    owner_unit,
    tender_type: index ? '跟进中' : '已报名',
    bidding_type: '公开招标',
    location: '江苏省/苏州市/姑苏区',
    principal: '黄志强',
    contract_money: `${index + 2}6800000.00`,
    approve_status,
  })),
})
