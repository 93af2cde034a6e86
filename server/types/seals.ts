import { date, day, defineType, files, input, number, pick, radio, remark } from '../define'

const seal = defineType({
  marking: 'seal_info',
  name: '印章',
  api: '/oawork/seal',
  form: [
    input('seal_name', '印章名称', { required: true }),
    pick('firm_id', '所属公司', 'firm', { required: true }),
    pick('storage_man', '保管人', 'admin_user', { required: true }),
    date('mint_time', '刻印日期'),
    radio('seal_status', '印章状态', ['禁用', '启用'], { value: '1' }),
    remark(),
    files(),
  ],
  state: { use_status: 0 },
  seeds: [
    ['公司公章', '澜岳建设集团有限公司', '郑雅文', '2015-04-12'],
    ['合同专用章', '澜岳建设集团有限公司', '郑雅文', '2015-04-12'],
    ['财务专用章', '澜岳建设集团有限公司', '刘婷', '2018-09-03'],
    ['市政公司公章', '澜岳市政工程有限公司', '曹琳', '2019-06-20'],
  ].map(([seal_name, firm_id, storage_man, mint_time]) => ({
    seal_name,
    firm_id,
    storage_man,
    mint_time,
    creator: '郑雅文',
  })),
})

const application = defineType({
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
  lines: {
    seal_file_item: [
      input('datum_name', '资料文件名称'),
      pick('seal_id', '印章', 'seal_info'),
      number('need_num', '盖章份数'),
      pick('sealer_man', '盖章人', 'admin_user'),
      files(),
    ],
  },
  state: { sealing_status: 0 },
  derived: {
    project_notice: ({ project_name, datum_type_name, matter }) =>
      [project_name, datum_type_name].filter(Boolean).join('_') || matter,
  },
  seeds: [
    ['临江新城三期安置房', '验收资料', '主体结构验收资料盖章', 8, '公司公章'],
    ['云溪区第二实验小学', '会议纪要', '监理例会纪要盖章', 12, '公司公章'],
    ['临江新城三期安置房', '合同文件', '钢材采购合同盖章', 1, '合同专用章', 99],
    ['', '', '营业执照复印件盖章', 0, '公司公章', 1],
  ].map(([project_id, datum_type, matter, days, seal_id, approve_status]) => {
    const sealed = !approve_status && { is_return: 0, sealer_time: day(-Number(days)), sealer_man: '郑雅文' }
    return {
      matter,
      type: project_id ? 2 : 1,
      project_id,
      datum_type,
      use_time: day(-Number(days)),
      createtime: `${day(-Number(days) - 1)} 09:30:00`,
      sealing_status: sealed ? 1 : 0,
      approve_status: approve_status ?? 99,
      seal_file_item: [{ datum_name: matter, seal_id, need_num: 2, remark: '', ...sealed }],
    }
  }),
})

export default [seal, application]
