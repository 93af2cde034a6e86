import {
  date,
  day,
  defineDictionaryType,
  defineType,
  ids,
  input,
  ofProject,
  pick,
  radio,
  refuse,
  remark,
} from '../define'
import { projectOf } from './projectFiles'

/** The parts of a project that a category of people on site can see. */
const scopes = [
  { id: 1, name: '全部数据' },
  {
    id: 2,
    name: '现场数据',
    children: [
      { id: 21, name: '进度计划' },
      { id: 22, name: '质量安全' },
      { id: 23, name: '材料管理' },
      { id: 24, name: '劳务用工' },
    ],
  },
  {
    id: 3,
    name: '经营数据',
    children: [
      { id: 31, name: '合同' },
      { id: 32, name: '收付款' },
      { id: 33, name: '发票' },
    ],
  },
]
const scopeNames = new Map(
  scopes.flatMap(scope => [scope, ...(scope.children ?? [])]).map(({ id, name }) => [String(id), name]),
)

/** The categories of people on site. */
const types = defineDictionaryType(
  'scene_type',
  '现场人员类别',
  'basicInformation/project/scene',
  [
    { name: '管理人员', scene_data: '1' },
    { name: '技术人员', scene_data: '2' },
    { name: '安全人员', scene_data: '22' },
    { name: '后勤人员', scene_data: '23' },
  ],
  {
    further: [input('scene_data', '数据范围')],
    derived: {
      can_delete: ({ btn }) => Number(btn.is_del),
      scene_data_name: ({ scene_data }) => scopeNames.get(String(scene_data)) ?? '',
    },
    reads: { data_list: () => ({ list: scopes }) },
  },
)

/** People on the site of a project. Everyone who can see the project can edit them. */
const man = defineType({
  marking: 'scene_man',
  name: '现场人员',
  api: '/project/scene_man',
  right: '',
  title: 'scene_admin_name',
  form: [
    ofProject,
    pick('scene_type_id', '人员类别', 'scene_type', { required: true }),
    pick('scene_admin_id', '人员', 'admin_user', { required: true }),
    radio('scene_status', '在场状态', ['退场', '在场'], { value: '1' }),
    date('enter_time', '进场时间'),
    date('exit_time', '退场时间'),
    remark(),
  ],
  /** 1: the person has an account in the system, as everyone does here. */
  derived: { type: () => 1 },
  beforeSave: (man, call) => {
    projectOf(call, man.project_id)
    const chosen = ids(call.body.scene_admin_list)
    if (chosen.length && !chosen.includes(Number(man.scene_admin_id))) man.scene_admin_id = chosen[0]
    if (!man.scene_admin_id) refuse('请选择人员')
    if (!man.scene_type_id) refuse('请选择人员类别')
    if (man.exit_time && man.exit_time < man.enter_time) refuse('退场时间不能早于进场时间')
  },
  /** Refuses a person who is already there in the same category. Several categories are fine. */
  limits: ({ project_id, scene_type_id, scene_admin_id, scene_status }, call) => {
    const present = { project_id, scene_type_id, scene_admin_id, scene_status: 1 }
    if (String(scene_status) !== '0' && call.all('scene_man', present).length)
      refuse(`${call.names('admin_user', scene_admin_id)}已在现场人员中`)
  },
  /** If several people were chosen at once, adds a record for each of the others. */
  afterSave: (man, call) => {
    const { id: _, ...body } = call.body
    for (const id of ids(body.scene_admin_list))
      if (id !== Number(man.scene_admin_id)) call.ask('scene_man', 'add', { ...body, scene_admin_list: [id] })
  },
  reads: {
    list: call => {
      const { pageSize = 10, ...request } = call.body
      const found = call.page(call.shown('scene_man'), { ...request, page_size: pageSize })
      return { ...found, pages: Math.ceil(found.total / pageSize) }
    },
  },
  seeds: [
    ['临江新城三期安置房', '高伟', '管理人员', '项目经理'],
    ['临江新城三期安置房', '罗军', '技术人员', '主体施工'],
    ['临江新城三期安置房', '冯刚', '安全人员', '专职安全员'],
    ['云溪区第二实验小学', '梁晨', '管理人员', '项目经理'],
    ['云溪区第二实验小学', '宋佳怡', '技术人员', '资料员'],
  ].map(([project_id, scene_admin_id, scene_type_id, remark]) => ({
    project_id,
    scene_admin_id,
    scene_type_id,
    remark,
    enter_time: day(project_id === '临江新城三期安置房' ? -180 : -120),
  })),
})

export default [types, man]
