/*
 * The texts of the codes in records. In an array of texts the index is the code, in an object the key. All pages share
 * these tables, so never change an entry at run time.
 */

type Code = number | string
interface Option {
  value?: Code
  text?: string
  label?: string
}
type Entry = string | Option

/** The text of a code in any table of this file, or in options from the server; empty for an unknown code. */
export function labelOf(
  table: readonly Entry[] | Readonly<Record<string, Entry>>,
  code: Code | null | undefined,
): string {
  for (const [key, entry] of Object.entries<Entry>(table)) {
    const { value = key, text, label = '' }: Option = typeof entry === 'string' ? { text: entry } : entry
    if (String(value) === String(code)) return text ?? label
  }
  return ''
}

/** Some controls show the `text` of an option, others its `label`. */
const option = (value: Code, text: string) => ({ value, text, label: text })

// The NO_SIDE_EFFECTS marks let the build drop the tables that no page uses.

/** Makes options for a control from labels or badges. Their values are numbers, or texts if `as` is String. */
/* @__NO_SIDE_EFFECTS__ */
export function optionsOf(
  labels: readonly string[] | Readonly<Record<string, string | { text: string }>>,
  as: (code: string) => Code = Number,
) {
  return Object.entries<string | { text: string }>(labels).map(([code, label]) =>
    option(as(code), typeof label === 'string' ? label : label.text),
  )
}

/* @__NO_SIDE_EFFECTS__ */
function labelsOf(options: readonly { value: Code; text: string }[]): Record<string, string> {
  return Object.fromEntries(options.map(({ value, text }) => [value, text]))
}

const grey = '#909399'
const blue = '#409eff'
const green = '#67c23a'
const red = '#f56c6c'

export type Badges = Readonly<Record<string, { text: string; color: string }>>

/* Approval */

export const approveStatusOptions = [
  { text: '草稿', value: 0, color: grey },
  { text: '审批中', value: 1, color: blue },
  { text: '审批通过', value: 99, color: green },
  { text: '审批驳回', value: -1, color: red },
]
export const approveStatusLabels = labelsOf(approveStatusOptions)

const quiet = { background: '#F7F7F7', color: '#666666' }
const approveBadges: Readonly<Record<string, { text: string; style: typeof quiet }>> = {
  0: { text: '草稿', style: quiet },
  1: { text: '审批中', style: { background: '#e8f3ff', color: '#2191ff' } },
  99: { text: '审批通过', style: { background: '#E7FFE3', color: '#6BC75F' } },
  '-1': { text: '审批驳回', style: { background: '#FFEEEE', color: '#F56C6C' } },
  '-99': { text: '无需审批', style: quiet },
}
const noBadge = { text: '', style: { background: 'transparent', color: '#000' } }

/** The badge in the header of a detail page. */
export const approveStatusBadge = (status: Code | null | undefined) =>
  approveBadges[String(status)] ?? noBadge

/* Staff and office */

export const recruitNeedTypeOptions = optionsOf(['不限', '全职', '兼职', '实习'])
export const educationOptions = optionsOf(['不限', '高中', '大专', '本科', '研究生'])
export const recruitStatusBadges: Badges = {
  0: { text: '待招聘', color: grey },
  1: { text: '招聘中', color: blue },
  2: { text: '已完成', color: green },
}
/** The server expects the code of "男" as a text, and the others as numbers. */
export const sexOptions = [option('1', '男'), option(2, '女'), option(0, '未知')]
export const sexLabels = labelsOf(sexOptions)
export const jobStatusLabels = { 1: '全职', 2: '离职', 3: '兼职' }
export const jobStatusOptions = optionsOf(jobStatusLabels)
export const leaveTypeLabels = {
  1: '病假',
  2: '婚假',
  3: '事假',
  4: '调休',
  5: '年假',
  6: '产假',
  7: '护理假',
  8: '丧假',
  9: '其他',
}
export const grantStatusLabels = ['未发放', '已发放']
export const enableStatusLabels = ['禁用', '启用']
export const sealUseStatusLabels = ['空闲', '使用中']
export const sealApplyTypeLabels = { 1: '日常盖章', 2: '项目盖章' }
export const sealingStatusBadges: Badges = {
  0: { text: '未盖章', color: grey },
  1: { text: '已盖章', color: green },
}
export const yesNoLabels = ['否', '是']
export const driverStatusLabels = ['空闲', '在用']
export const carStatusBadges: Badges = {
  1: { text: '空闲', color: grey },
  2: { text: '使用中', color: blue },
  3: { text: '维修中', color: blue },
}
export const returnStatusBadges: Badges = {
  0: { text: '待还', color: '#FF6B6B' },
  1: { text: '已还', color: green },
}
export const buyStatusBadges: Badges = {
  0: { text: '待采购', color: grey },
  1: { text: '部分采购', color: green },
  2: { text: '已采购', color: green },
}
export const pullStatusBadges: Badges = {
  0: { text: '未领取', color: grey },
  1: { text: '已领取', color: green },
}
export const noticeTargetLabels = { 1: '全部', 2: '公司', 3: '部门', 4: '人员' }

/* Projects and contracts */

export const projectStatusBadges: Badges = {
  0: { text: '未开工', color: '#ff0900' },
  1: { text: '在建', color: '#01aa3f' },
  2: { text: '在建停工', color: '#ff943a' },
  3: { text: '竣工', color: '#01aa3f' },
}
export const projectStatusOptions = optionsOf(projectStatusBadges, String)
export const projectStatusLabels = labelsOf(projectStatusOptions)
export const projectPropertyLabels = ['自营', '联营']
export const projectPropertyOptions = optionsOf(projectPropertyLabels, String)
const riskGradeLabels = ['低风险', '中风险', '高风险']
export const riskGradeOptions = optionsOf(riskGradeLabels, String)
export const protocolTypeOptions = optionsOf({ 1: '年度合作协议', 2: '单项目合作协议' }, String)
export const signStatusOptions = optionsOf(['未签订', '已签订'], String)
export const procurementTypeLabels = { 1: '材料', 2: '租赁', 3: '劳务', 4: '其他', 5: '专业分包' }
export const visaTypeOptions = optionsOf({ 1: '现场签证', 2: '设计变更' }, String)
const sourceBillsTypeLabels = ['不关联', '劳务进度款', '零星劳务单', '租赁结算', '临时机械登记', '材料结算单']
export const sourceBillsTypeOptions = optionsOf(sourceBillsTypeLabels)

/* Certificates and licences */

export const certUseStatusLabels = [
  '空闲',
  '投标在用(不锁证)',
  '报建在用(不锁证)',
  '报建在用(锁证)',
  '投标在用(锁证)',
]
export const certUseStatusOptions = optionsOf(certUseStatusLabels)
/** Records of certificate holders have 1 and 2 instead: subtract 1 first. */
export const certHolderUseStatusLabels = ['空闲', '在用']
export const certStatusLabels = ['正常', '过期', '转出', '注销', '遗失', '办理中', '停用']
export const certStatusOptions = optionsOf(certStatusLabels)
const valid = { background: '#daffe8', color: '#01aa3f' }
const invalid = { background: '#FFE8E8', color: '#F53E3E' }
export const certStatusBadges: Readonly<Record<string, { text: string; sytle: typeof valid }>> = {
  0: { text: '正常', sytle: valid },
  1: { text: '过期', sytle: invalid },
  2: { text: '转出', sytle: valid },
  3: { text: '注销', sytle: invalid },
  4: { text: '遗失', sytle: invalid },
  5: { text: '办理中', sytle: valid },
  6: { text: '停用', sytle: invalid },
}
export const projectDutyLabels = {
  1: '项目经理',
  2: '技术负责人',
  3: '施工员',
  4: '安全员',
  5: '材料员',
  6: '资料员',
  7: '质量员',
  8: '造价员',
  9: '测量员',
  10: '实验员',
  11: '机械员',
  12: '标准员',
  13: '劳务员',
}
export const projectDutyOptions = optionsOf(projectDutyLabels)
/** The categories of certificates. Their ids are the same on every server. */
export const certCategoryLabels = {
  88: '注册类证书',
  89: '职称类证书',
  90: '三类人员证',
  91: '现场人员证',
  92: '技工人员证',
  93: '特种作业证',
}
/** Days until a certificate expires; 1 means that it has expired. */
export const certExpiryFilterOptions = optionsOf({
  1: '已过期证件',
  30: '30天内即将到期',
  60: '60天内即将到期',
  90: '90天内即将到期',
})
export const licenseStatusOptions = optionsOf(['在册', '借出', '到期'])

/* Finance */

export const partnerTypeLabels = { 1: '联营单位', 2: '建设单位', 3: '供应商' }
export const payCompletionLabels = ['未完成支付', '已完成支付']
export const accountTypeLabels = { 1: '个人账户', 2: '企业账户' }
export const accountLockLabels = ['锁定', '启用']
export const outerBusinessStatusLabels = ['未开具', '待核销', '已核销']
export const invoiceOpenStatusLabels = ['未开', '已开']
export const invoiceTypeLabels = { 1: '增值税专用发票', 2: '增值税普通发票' }
export const marginTypeLabels = { 1: '投标保证金', 2: '项目保证金' }
export const marginLetterTypeLabels = { 1: '投标保函', 2: '项目保函' }
export const marginPayStatusLabels = ['未支付', '已支付', '已退回']
export const marginReceiveStatusLabels = ['未收取', '已收取', '已返还']
export const marginReturnStatusLabels = ['未返还', '已返还']
export const payStatusLabels = ['未支付', '部分支付', '已支付']
export const refundStatusLabels = ['未还款', '部分还款', '已还款']
export const reachStatusLabels = ['未到账', '已到账']
export const enrollReceiveStatusOptions = optionsOf(['已收取', '已抵用'])
export const letterReceiveStatusOptions = optionsOf({ 1: '已收取', 2: '已抵用' })

/* Tendering */

export const tenderPropertyOptions = optionsOf(['自营', '联营', '未知'])
export const bidOpenTypeOptions = optionsOf(['线上', '线下', '未知'])
const clearingStatusLabels = ['无需结算', '未结算', '结算中', '已结算']
export const clearingStatusOptions = optionsOf(clearingStatusLabels)

/* Site, materials and labour */

export const inspectTypeLabels = { 1: '日常巡检', 2: '月度巡检', 3: '季度巡检' }
export const inspectTypeOptions = optionsOf(inspectTypeLabels)
export const inspectStatusLabels = { 1: '无需整改', 2: '未发整改', 3: '已发整改' }
const rectifyStatusLabels = { 1: '未整改', 2: '整改未完成', 3: '已整改' }
export const rectifyStatusOptions = optionsOf(rectifyStatusLabels)
const recheckStatusLabels = { 1: '待复检', 2: '复检不通过', 3: '复检通过' }
export const recheckStatusOptions = optionsOf(recheckStatusLabels)
export const materialBuyStatusOptions = optionsOf(['未完成采购', '已完成采购'])
const materialClearingStatusLabels = ['未结算', '未完成', '已完成']
export const materialClearingStatusOptions = optionsOf(materialClearingStatusLabels)
export const stocktakeResultOptions = optionsOf({ 1: '无误', 2: '盘盈', 3: '盘亏' })
export const workerTypeLabels = { 1: '自有工人', 2: '劳务分包', 3: '临时用工' }
export const workerTypeOptions = optionsOf(workerTypeLabels)
