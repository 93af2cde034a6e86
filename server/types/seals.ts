import {
  type Call,
  check,
  type Data,
  date,
  dateRange,
  day,
  defineType,
  files,
  ids,
  input,
  linesOf,
  needApproved,
  number,
  ofProject,
  pick,
  radio,
  refuse,
  remark,
  select,
} from '../define'

const yesNo = ['否', '是']
const isReturn = radio('is_return', '是否需要返还', yesNo)
const sealedOn = date('sealer_time', '盖章日期')

/** All sealed documents. Each is a line of its application. */
const sealed = (call: Call): Data[] =>
  call.cachedForCall('sealed documents', () =>
    call.all('seal_apply', { sealing_status: 1 }).flatMap(application => {
      const { firm_id, firm_name, department_id, department_name, creator, creator_name } = application
      return application.seal_file_item.map((file: Data) => ({
        return_time: '',
        ...file,
        ...{ firm_id, firm_name, department_id, department_name },
        application: application.id,
        recipient: creator,
        recipient_name: creator_name,
        creator: file.sealer_man,
        creator_name: file.sealer_man_name,
      }))
    }),
  )
const isOut = ({ is_return, return_time }: Data) => Number(is_return) === 1 && !return_time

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
  search: [
    'seal_name',
    'seal_status',
    select('use_status', '使用状态', ['空闲', '使用中']),
    'storage_man',
    'firm_id',
  ],
  /** A seal is in use while a document that was sealed with it still has to come back. */
  derived: {
    use_status: ({ id }, call) =>
      Number(sealed(call).some(file => Number(file.seal_id) === id && isOut(file))),
  },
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

function checkSeal(call: Call, { seal_id }: Data) {
  const { seal_name, seal_status } = call.record('seal_info', seal_id)
  if (Number(seal_status) === 0) refuse(`${seal_name}已禁用`)
}

/** Registers all documents of an application as sealed. */
function register(call: Call) {
  const application = call.record('seal_apply', call.body.id)
  needApproved(application, '登记盖章')
  if (application.sealing_status) refuse('该申请已登记盖章，不能重复登记')
  const entered = new Map(linesOf(call.body.seal_file_list).map(file => [String(file.id), file]))
  const seal_file_item = application.seal_file_item.map((file: Data) => {
    const { is_return, sealer_time } = entered.get(String(file.id)) ?? {}
    if (!sealer_time) refuse(`请选择“${file.datum_name}”的盖章日期`)
    check(isReturn, is_return)
    check(sealedOn, sealer_time)
    checkSeal(call, file)
    return { ...file, is_return: Number(is_return), sealer_time, sealer_man: call.session.user }
  })
  call.change(application, { sealing_status: 1, seal_file_item })
}

const application = defineType({
  marking: 'seal_apply',
  name: '盖章申请',
  api: '/oawork/seal_apply',
  approval: true,
  form: [
    input('matter', '用章事由', { required: true }),
    radio('type', '盖章类型', { 1: '日常盖章', 2: '项目盖章' }, { required: true, value: '1' }),
    ofProject,
    pick('datum_type', '资料类型', 'project_file_type'),
    date('use_time', '使用日期', { required: true }),
    remark(),
    files(),
  ],
  search: [
    'type',
    select('sealing_status', '盖章状态', ['未盖章', '已盖章']),
    'matter',
    'project_id',
    'firm_id',
    'approve_status',
  ],
  lines: {
    seal_file_item: [
      input('datum_name', '资料文件名称'),
      pick('seal_id', '印章', 'seal_info'),
      number('need_num', '盖章份数', { decimals: 0 }),
      pick('sealer_man', '盖章人', 'admin_user'),
      files(),
    ],
  },
  state: { sealing_status: 0 },
  derived: {
    project_notice: ({ project_name, datum_type_name, matter }) =>
      [project_name, datum_type_name].filter(Boolean).join('_') || matter,
  },
  beforeSave: values => {
    // Forms still send a project that was chosen before the type was changed to 日常盖章.
    if (Number(values.type) === 1) Object.assign(values, { project_id: '', datum_type: '' })
    // These fields are only set when the sealing and the return are registered.
    if (!values.sealing_status)
      values.seal_file_item = values.seal_file_item.map(
        ({ is_return, sealer_time, sealer_man, return_time, ...file }: Data) => file,
      )
  },
  limits: ({ seal_file_item }, call) => {
    for (const file of seal_file_item) {
      if (!(Number(file.need_num) > 0)) refuse(`“${file.datum_name}”的盖章份数必须大于0`)
      checkSeal(call, file)
    }
  },
  actions: { verify_seal: ['personnel/seal/sealApply/register', register] },
  seeds: [
    {
      matter: '主体结构验收资料盖章',
      project_id: '临江新城三期安置房',
      datum_type: '验收资料',
      days: 8,
      files: [['主体结构验收记录', '公司公章', 4, { is_return: 0 }]],
    },
    {
      matter: '监理例会纪要盖章',
      project_id: '云溪区第二实验小学',
      datum_type: '会议纪要',
      days: 12,
      files: [['第十二次监理例会纪要', '公司公章', 2, { is_return: 0 }]],
    },
    {
      matter: '贷款资料盖章',
      days: 16,
      files: [
        ['流动资金贷款合同', '合同专用章', 3, { is_return: 1 }],
        ['上年度审计报告', '财务专用章', 1, { is_return: 1, return_time: day(-9) }],
      ],
    },
    {
      matter: '钢材采购合同盖章',
      project_id: '临江新城三期安置房',
      datum_type: '合同文件',
      days: 1,
      files: [['钢材采购合同', '合同专用章', 4]],
    },
    { matter: '营业执照复印件盖章', days: 0, files: [['营业执照复印件', '公司公章', 5]], approve_status: 1 },
  ].map(({ days, files, ...application }) => ({
    ...application,
    type: application.project_id ? 2 : 1,
    use_time: day(-days),
    createtime: `${day(-days - 1)} 09:30:00`,
    sealing_status: Number(files.some(([, , , sealed]) => sealed)),
    seal_file_item: files.map(([datum_name, seal_id, need_num, sealed]) => ({
      datum_name,
      seal_id,
      need_num,
      remark: '',
      ...(sealed && { ...Object(sealed), sealer_time: day(-days), sealer_man: '郑雅文' }),
    })),
  })),
})

function giveBack(call: Call) {
  for (const id of ids(call.body.ids)) {
    const file = sealed(call).find(file => file.id === id) ?? refuse('记录不存在或已删除')
    if (!Number(file.is_return)) refuse(`“${file.datum_name}”无需返还`)
    if (file.return_time) refuse(`“${file.datum_name}”已于${file.return_time}返还`)
    const { seal_file_item, ...application } = call.record('seal_apply', file.application)
    const return_time = call.now.slice(0, 10)
    call.change(application, {
      seal_file_item: seal_file_item.map((other: Data) =>
        other.id === id ? { ...other, return_time } : other,
      ),
    })
  }
  call.message = '返还成功'
}

const lent = defineType({
  marking: 'seal_lend',
  name: '借出与归还',
  api: '/oawork/seal_lend',
  calls: { look: false, add: false, edit: false, del: false },
  search: [
    input('datum_name', '资料文件名称'),
    isReturn,
    pick('recipient', '接收人', 'admin_user'),
    'firm_id',
    dateRange('sealerTime', '盖章日期'),
  ],
  reads: {
    list: call =>
      call.page(sealed(call), { ...call.body, sort_field: 'sealer_time' }, call.kinds.get('seal_lend')),
  },
  actions: { give_back: ['personnel/seal/sealLend', giveBack] },
})

export default [seal, application, lent]
