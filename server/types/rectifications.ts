import {
  type Call,
  type Data,
  date,
  day,
  defineType,
  files,
  input,
  linesOf,
  needDate,
  needSameProject,
  only,
  pick,
  refuse,
  remark,
  select,
} from '../define'

/** The fields of a problem that come from the form. */
const asked = ['quality_safety_item_id', 'inspect_name', 'inspect_remark', 'inspect_attachment_id']
/** The fields of its answers. They never come from the form, which may send back outdated ones. */
const parts = ['status', 'time', 'remark', 'attachment_id']
const answered = ['rectify', 'recheck'].flatMap(step => parts.map(part => `${step}_${part}`))

/** 1: not started, 2: at least one problem has one of the `telling` states, 3: all problems are done. */
const progress =
  (field: string, telling: readonly number[]) =>
  ({ item }: Data) => {
    const states: number[] = item.map((line: Data) => Number(line[field]))
    if (states.length && states.every(state => state === 2)) return 3
    return states.some(state => telling.includes(state)) ? 2 : 1
  }

/** Saves how one problem of a notice was fixed, or the result of its check. */
const answer = (marking: string, step: 'rectify' | 'recheck', name: string) => (call: Call) => {
  const notice = call.record(marking, call.body.id)
  const [sent = {}] = linesOf(call.body.item)
  const line: Data =
    notice.item.find(({ id }: Data) => String(id) === String(sent.id)) ?? refuse('检查项不存在或已删除')
  if (Number(line[`${step}_status`]) === 2) refuse(`该检查项已${name}`)

  const status = Number(sent[`${step}_status`])
  if (status !== 1 && status !== 2) refuse(`请选择${name}状态`)
  const time = call.body[`fact_${step}_time`] || day()
  needDate(`${name}日期`, time)
  const said = {
    [`${step}_status`]: status,
    [`${step}_time`]: time,
    [`${step}_remark`]: sent[`${step}_remark`] ?? '',
    [`${step}_attachment_id`]: sent[`${step}_attachment_id`] ?? '',
  }
  call.change(notice, {
    item: notice.item.map((other: Data) => (other === line ? { ...line, ...said } : other)),
  })
}

const problem = (inspect_name: string, inspect_remark: string) => ({
  quality_safety_item_id: 0,
  inspect_name,
  inspect_remark,
  inspect_attachment_id: '',
})

/** A notice that asks one user to fix the problems found by an inspection, and another one to check them. */
const rectification = (kind: 'quality' | 'safety', name: string, seeds: readonly Data[]) => {
  const marking = `${kind}_rectify`
  return defineType({
    marking,
    name,
    api: `/project/${kind}/rectify`,
    approval: true,
    title: 'rectify_name',
    form: [
      pick('project_id', '检查项目', 'project_list', { required: true }),
      pick('quality_safety_id', '关联巡检', `${kind}_inspect`, { kind: 'disabledInputTitle' }),
      input('rectify_name', '整改名称', { required: true }),
      date('rectify_time', '要求整改日期', { required: true }),
      pick('rectify_man', '整改人', 'admin_user', { required: true }),
      pick('check_man', '复检人', 'admin_user', { required: true }),
      remark(),
      files(),
    ],
    names: { quality_safety_id: 'inspect_name' },
    search: [
      'rectify_name',
      'project_id',
      select('rectify_status', '整改状态', { 1: '未整改', 2: '整改未完成', 3: '已整改' }),
      select('recheck_status', '复检状态', { 1: '待复检', 2: '复检不通过', 3: '复检通过' }),
      'rectify_man',
      'check_man',
      'firm_id',
      'approve_status',
      'time',
    ],
    lines: {
      item: [files('inspect_attachment_id'), files('rectify_attachment_id'), files('recheck_attachment_id')],
    },
    derived: {
      rectify_status: progress('rectify_status', [1, 2]),
      // Problems that have passed don't count as a start: the others still wait for their check.
      recheck_status: progress('recheck_status', [1]),
    },
    beforeSave(values, call, before) {
      const { quality_safety_id } = values
      needSameProject('关联巡检', call.find(`${kind}_inspect`, quality_safety_id), values)
      const [issued] = !before && quality_safety_id ? call.all(marking, { quality_safety_id }) : []
      if (issued) refuse(`该巡检已下发整改通知「${issued.rectify_name}」`)
      const known = new Map<unknown, Data>(before?.item.map((line: Data) => [line.id, line]))
      values.item = values.item.map((line: Data) => ({
        id: line.id,
        ...only(line, asked),
        ...only(known.get(line.id) ?? {}, answered),
      }))
    },
    actions: {
      reply: answer(marking, 'rectify', '整改'),
      recheck: answer(marking, 'recheck', '复检'),
    },
    seeds,
  })
}

export default [
  rectification('quality', '质量整改通知', [
    {
      rectify_name: '防洪堤护坡混凝土缺陷整改',
      project_id: '云溪河防洪堤加固',
      rectify_time: day(4),
      rectify_man: '高伟',
      check_man: '董洁',
      approve_status: 99,
      item: [problem('护坡面板蜂窝麻面', 'K1+200至K1+260段'), problem('伸缩缝填料脱落', 'K1+240处')],
    },
    {
      rectify_name: '教学楼外墙竖缝整改',
      project_id: '云溪区第二实验小学',
      rectify_time: day(5),
      rectify_man: '梁晨',
      check_man: '董洁',
      approve_status: 1,
      item: [problem('竖缝砂浆不饱满', '二层北侧外墙')],
    },
  ]),
  rectification('safety', '安全整改通知', [
    {
      rectify_name: '防洪堤临时用电整改',
      project_id: '云溪河防洪堤加固',
      rectify_time: day(1),
      rectify_man: '高伟',
      check_man: '冯刚',
      approve_status: 99,
      item: [problem('配电箱未上锁', '堤脚2#分配电箱')],
    },
    {
      rectify_name: '三期安置房脚手板整改',
      project_id: '临江新城三期安置房',
      rectify_time: day(2),
      rectify_man: '罗军',
      check_man: '冯刚',
      approve_status: 1,
      item: [problem('作业层脚手板未满铺', '1#楼7层西侧')],
    },
  ]),
]
