import {
  type Call,
  check,
  date,
  dateRange,
  day,
  defineType,
  files,
  input,
  needApproved,
  number,
  radio,
  refuse,
  remark,
  select,
  textarea,
} from '../define'

const status = select('recruit_status', '招聘状态', ['待招聘', '招聘中', '已完成'])

function changeStatus(call: Call) {
  const request = call.record('talents_recruit', call.body.id)
  const recruit_status = String(call.body.status ?? '')
  needApproved(request, '变更招聘状态')
  if (!recruit_status) refuse('请先选中状态')
  check(status, recruit_status)
  call.change(request, { recruit_status: Number(recruit_status) })
}

export default defineType({
  marking: 'talents_recruit',
  name: '人才招聘',
  api: '/oawork/recruit',
  approval: true,
  title: 'title',
  form: [
    number('need_sum', '需求人数', { required: true, decimals: 0, positive: true }),
    radio('need_type', '用工性质', ['不限', '全职', '兼职', '实习'], { required: true, value: '1' }),
    select('education_limit', '学历要求', ['不限', '高中', '大专', '本科', '研究生'], { value: '0' }),
    input('age_limit', '年龄限制'),
    input('specialty_limit', '专业要求'),
    date('reach_time', '期望到岗时间', { required: true }),
    textarea('recruit_cause', '招聘原因', { required: true }),
    remark(),
    files(),
  ],
  search: [
    status,
    'need_type',
    'education_limit',
    'specialty_limit',
    'firm_id',
    'approve_status',
    dateRange('createtime', '申请时间'),
  ],
  /** The start and end of a range of `createtime`. */
  filters: {
    reach_time_start: ({ createtime }, start) => createtime >= start,
    reach_time_end: ({ createtime }, end) => createtime <= end,
  },
  state: { recruit_status: 0 },
  derived: { title: ({ department_name, need_sum }) => `${department_name}招聘${need_sum}人` },
  actions: { status: ['allDel', changeStatus] },
  seeds: [
    {
      need_sum: 2,
      need_type: 1,
      education_limit: 2,
      age_limit: '40岁以下',
      specialty_limit: '土木工程，持施工员证',
      reach_time: day(20),
      recruit_cause: '临江新城三期进入装修阶段，现场施工员不足',
      recruit_status: 1,
      creator: '高伟',
    },
    {
      need_sum: 1,
      need_type: 1,
      education_limit: 3,
      age_limit: '35岁以下',
      specialty_limit: '会计学，初级职称以上',
      reach_time: day(35),
      recruit_cause: '接替下月离职的会计',
      creator: '刘婷',
      approve_status: 1,
    },
    {
      need_sum: 3,
      need_type: 3,
      education_limit: 3,
      specialty_limit: '工程管理',
      reach_time: day(60),
      recruit_cause: '储备实习生',
      approve_status: 0,
    },
  ],
})
