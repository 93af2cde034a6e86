import { type Call, type Data, date, day, ids, money, pick, radio, refuse, select } from './define'

/** Valid (0) becomes expired (1) after the last day. Any other status was set by hand, and stays. */
const statusAt = (status: unknown, end: string) => Number(status) || Number(Boolean(end) && end < day())
export const specialtiesOf = ({ specialty_list }: Data): Data[] =>
  specialty_list.map((held: Data) => ({ ...held, status: statusAt(held.status, held.end_time) }))
/** A certificate is valid as long as one of its specialties is. */
export function statusOf({ specialty_list, cert_status, expire_time }: Data): number {
  if (!specialty_list.length) return statusAt(cert_status, expire_time)
  return (specialty_list.find(({ status }: Data) => status === 0) ?? specialty_list[0]).status
}

/** Makes an expired entry valid again if its expiry date is removed or moved to today or later. */
export function renew(values: Data, before: Data | undefined, date: string, status: string, over = 1) {
  const wasOver = String(values[status]) === String(over) && String(before?.[status]) === String(over)
  const isLater = values[date] !== before?.[date] && (!values[date] || values[date] >= day())
  if (wasOver && isLater) values[status] = 0
}

/** All certificates as they were last approved, even while a renewal is a draft or waits for approval. */
export const heldCertificates = (call: Call): readonly Data[] =>
  call.cachedForCall('certificates held', () =>
    call.all('certificate_info').flatMap(certificate => {
      if (certificate.approve_status === 99) return certificate
      if (!certificate.held) return []
      const held: Data = { ...certificate, ...certificate.held }
      const specialty = specialtiesOf(held)
      return { ...held, specialty, specialty_list: specialty, cert_status: statusOf(held) }
    }),
  )
export const heldBy = (call: Call, id: number) =>
  heldCertificates(call).filter(({ admin_id }) => ids(admin_id).includes(id))

const duties = {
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

/** The form fields for the use of a certificate. */
export const useFields = [
  pick('admin_cert_id', '证书', 'certificate_info'),
  pick('admin_id', '姓名', 'admin_user'),
  select('cert_station', '项目职责', duties),
  radio('is_lock', '是否锁证', ['否', '是']),
  money('staff_cert_cost', '使用费用(元/月)'),
  date('start_use_time', '开始使用时间'),
  date('may_end_time', '预计结束时间'),
]

/** The use of a certificate by a project or a tender. */
interface Use extends Data {
  admin_cert_id: number
  admin_id: number
  /** 1: a project, 2: a tender. */
  type: 1 | 2
  project_name: string
  /** The first and last day. `end` can be empty. */
  start: string
  end: string
  is_over: 0 | 1
}

/** Whether a project is completed or a tender ended without being won, so that it needs no certificates any more. */
function isDone(type: 1 | 2, project: Data, call: Call) {
  if (type === 1) return Number(project.project_status) === 3
  const outcome = call.find('tender_type', project.tender_type)
  return Number(outcome?.kind) === 1 && !outcome?.won
}

function useOf(line: Data, type: 1 | 2, project: Data, { id, createtime }: Data, call: Call): Use {
  const { project_name, project_status, firm_name } = project
  const end = line.may_end_time || ''
  return {
    ...(line as Use),
    id: `${id}-${line.id}`,
    type,
    project_id: project.id,
    project_name,
    project_status,
    firm_name,
    start: line.start_use_time || String(createtime).slice(0, 10),
    end,
    is_over: isDone(type, project, call) || (end && end < day()) ? 1 : 0,
  }
}

const usesOfProject = (project: Data, call: Call): Use[] =>
  project.use_cert.map((line: Data) => useOf(line, 1, project, project, call))
function usesOfApplication(application: Data, call: Call): Use[] {
  const type = Number(application.type) === 1 ? 1 : 2
  const project = call.find(type === 1 ? 'project_list' : 'tender_project', application.project_id) ?? {}
  return application.use_cert.map((line: Data) => useOf(line, type, project, application, call))
}

/** All approved uses: those that were registered with a project, and those that were applied for. */
export const certificateUses = (call: Call): readonly Use[] =>
  call.cachedForCall('certificate uses', () => [
    ...call.all('project_list', { approve_status: 99 }).flatMap(project => usesOfProject(project, call)),
    ...call
      .all('certificate_apply', { approve_status: 99 })
      .flatMap(application => usesOfApplication(application, call)),
  ])

const overlaps = (a: Use, b: Use) => (!a.end || b.start <= a.end) && (!b.end || a.start <= b.end)

/**
 * Refuses certificates that are locked to another project at the same time. Projects are compared by name, because a
 * project has the same name as its tender.
 */
function needFree(uses: readonly Use[], call: Call) {
  for (const use of uses) {
    if (use.end && use.end < use.start_use_time) refuse('预计结束时间不能早于开始使用时间')
    if (use.is_over) continue
    const taken = certificateUses(call).find(
      other =>
        String(other.admin_cert_id) === String(use.admin_cert_id) &&
        other.project_name !== use.project_name &&
        !other.is_over &&
        Number(other.is_lock) &&
        overlaps(other, use),
    )
    if (!taken) continue
    const period = taken.end ? `${taken.start}至${taken.end}` : `${taken.start}起`
    refuse(`${use.username}的${use.type_name}${period}已用于「${taken.project_name}」`)
  }
}
/** Includes uses applied for after the project was registered: when it is started again, it needs these, too. */
export const needFreeForProject = (project: Data, call: Call) =>
  needFree(
    [
      ...usesOfProject(project, call),
      ...call
        .all('certificate_apply', { type: 1, project_id: project.id ?? '', approve_status: 99 })
        .flatMap(application => usesOfApplication(application, call)),
    ],
    call,
  )
export const needFreeForApplication = (application: Data, call: Call) =>
  needFree(usesOfApplication(application, call), call)
