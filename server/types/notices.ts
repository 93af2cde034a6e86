import {
  type Call,
  type Data,
  dateRange,
  dateTime,
  defineType,
  files,
  ids,
  input,
  pick,
  radio,
  refuse,
  richText,
} from '../define'

const right = 'personnel/inform/add'
const own = (notice: Data, call: Call) => notice.creator === call.session.user

const isPublished = (notice: Data) => String(notice.is_publish) === '1'
const isForAll = (notice: Data) => String(notice.notice_type) === '1'
/** Whether a notice is for this user. It can be for everyone, or for companies, departments or colleagues. */
function addresses(notice: Data, user: Data) {
  const member = { 2: user.firm_id, 3: user.department_id, 4: user.id }[String(notice.notice_type)]
  return isForAll(notice) || ids(notice.notice_object).includes(Number(member))
}
/** Whether readers can see the notice. One with a `notice_time` is hidden until then. */
const isOut = (notice: Data, now: string) => isPublished(notice) && (notice.notice_time ?? '') <= now
const reaches = (notice: Data, user: Data, now: string) => isOut(notice, now) && addresses(notice, user)

const tell = (notice: Data, call: Call, isReader: (user: Data) => unknown) => {
  const readers = call.all('admin_user').filter(isReader)
  call.inform(
    readers.map(({ id }) => id),
    notice,
    `通知公告：${notice.title}`,
  )
}

/**
 * Notifies the readers of notices whose time has come. The new `createtime` puts a notice first on the home tab, and
 * keeps it from being sent again.
 */
export function tellDue(call: Call) {
  for (const notice of call.all('inform_notice'))
    if (notice.createtime < notice.notice_time && isOut(notice, call.now)) {
      call.change(notice, { createtime: notice.notice_time })
      tell(notice, call, user => addresses(notice, user))
    }
}

export default defineType({
  marking: 'inform_notice',
  name: '通知公告',
  api: '/oawork/inform',
  right: { see: '', add: right, edit: right },
  form: [
    input('title', '标题', { required: true }),
    radio('notice_type', '通知对象', { 1: '全部', 2: '公司', 3: '部门', 4: '人员' }, { value: '1' }),
    input('notice_object', '对象范围'),
    radio('notice_mode', '通知方式', ['立即通知', '定时通知'], { value: '0' }),
    richText('content', '通知内容', { required: true }),
    files(),
  ],
  further: [dateTime('notice_time', '通知时间'), radio('is_publish', '是否发布', ['否', '是'])],
  search: [
    'title',
    'notice_type',
    'firm_id',
    pick('creator', '发布人', 'admin_user'),
    dateRange('createtime', '发布时间'),
  ],
  refers: { notice_object: ['firm', 'department', 'admin_user'] },

  buttons: { is_edit: (notice, call) => own(notice, call) && call.may(right) },
  shows: (notice, call) => own(notice, call) || reaches(notice, call.user, call.now),

  beforeSave: notice => {
    if (isPublished(notice) && !isForAll(notice) && !ids(notice.notice_object).length)
      refuse('请选择通知对象的范围')
    if (isPublished(notice) && Number(notice.notice_mode) && !notice.notice_time) refuse('请选择通知时间')
  },
  afterSave: (notice, call, before) => {
    // A draft is dated to the moment when it is published.
    if (before && isPublished(notice) && !isPublished(before)) call.change(notice, { createtime: call.now })
    tell(
      notice,
      call,
      user => reaches(notice, user, call.now) && !(before && reaches(before, user, call.now)),
    )
  },

  seeds: [
    {
      title: '关于开展安全生产大检查的通知',
      content: '<p>各项目部请于本周内完成自查，重点检查临时用电、外架和起重机械。</p>',
    },
    {
      title: '工程资料归档要求更新',
      content: '<p>自本月起，隐蔽工程验收资料须在三日内上传至项目资料库。</p>',
      notice_type: 3,
      notice_object: '工程管理部,第一项目部,第二项目部',
    },
    {
      title: '关于假期值班安排的通知',
      content: '<p>假期值班表已排定，请各部门负责人保持通讯畅通。</p>',
    },
  ].map(notice => ({ creator: 'admin', notice_type: 1, notice_mode: 0, is_publish: 1, ...notice })),
})
