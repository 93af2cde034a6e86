import { date, day, defineType, files, input, number, pick, radio, remark } from '../define'

const visa = defineType({
  marking: 'project_visa',
  name: '签证变更',
  api: '/project/visa',
  approval: true,
  title: 'visa_code',
  form: [
    pick('project_id', '项目名称', 'project_list', { required: true }),
    radio('visa_type', '签证类型', { 1: '现场签证', 2: '设计变更' }, { required: true, value: '1' }),
    input('visa_code', '签证编号', { required: true }),
    number('change_money', '变更金额(元)'),
    date('visa_time', '签证日期', { required: true }),
    pick('manager_id', '项目经理', 'admin_user'),
    pick('owner_unit', '建设单位', 'basicInfo_relationalCompany_list1'),
    pick('construction_contract', '施工合同', 'construction_contract'),
    remark(),
    files(),
  ],
  seeds: [
    ['临江新城三期安置房', 1, 'QZ-2026-011', '86400.00', 45, '高伟', 99],
    ['临江新城三期安置房', 2, 'QZ-2026-017', '215000.00', 6, '高伟', 1],
    ['云溪区第二实验小学', 1, 'QZ-2026-014', '', 20, '梁晨', 99],
  ].map(([project_id, visa_type, visa_code, change_money, days, manager_id, approve_status]) => ({
    project_id,
    visa_type,
    visa_code,
    change_money,
    visa_time: day(-Number(days)),
    manager_id,
    construction_contract: `${project_id}施工总承包合同`,
    approve_status,
    creator: manager_id,
  })),
})

const sealing = defineType({
  marking: 'seal_apply',
  name: '盖章申请',
  api: '/oawork/seal_apply',
  approval: true,
  form: [
    input('matter', '用章事由', { required: true }),
    radio('type', '盖章类型', { 1: '日常盖章', 2: '项目盖章' }, { required: true, value: '1' }),
    pick('project_id', '项目名称', 'project_list'),
    pick('datum_type', '资料类型', 'project_file_type'),
    date('use_time', '使用日期', { required: true }),
    remark(),
    files(),
  ],
  lines: { seal_file_item: [files()] },
  state: { sealing_status: 0 },
  derived: {
    project_notice: ({ project_name, datum_type_name, matter }) =>
      [project_name, datum_type_name].filter(Boolean).join('_') || matter,
  },
  seeds: [
    ['临江新城三期安置房', '验收资料', '主体结构验收资料盖章', 8, 1],
    ['临江新城三期安置房', '合同文件', '钢材采购合同盖章', 1, 0],
    ['云溪区第二实验小学', '会议纪要', '监理例会纪要盖章', 12, 1],
  ].map(([project_id, datum_type, matter, days, sealing_status]) => ({
    matter,
    type: 2,
    project_id,
    datum_type,
    use_time: day(-Number(days)),
    sealing_status,
    seal_file_item: [{ datum_name: matter, seal_name: '公司公章', need_num: 2, remark: '' }],
  })),
})

export default [visa, sealing]
