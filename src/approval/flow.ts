import type { Id } from '@/forms/types'
import type { Attachment } from '@/platform/files'
import { asset } from '@/utils/settings'

export interface Person {
  id?: Id
  username: string
  photo_url?: string
}

/** An attachment. The fields for its address and its extension differ between lists. */
type ListedFile = Attachment & { filesuffix?: string }

interface DiscussEntry {
  creator?: Id | undefined
  creator_info?: Person[]
  createtime: string
  remark: string
  attachment_id?: string
  attachment_list?: ListedFile[]
}

/** An entry of the approval history, as the server sends it. */
export interface ProcessNode {
  type: string
  process_id: Id
  process_key: string
  /** -1: the process started here, 1: it ended here. */
  is_over: number
  approve_status: number
  createtime: string
  from_admin_info?: Person[]
  to_admin_info?: Person[]
  remark?: string
  /** The file of the drawn signature. */
  approve_sign?: Id
  approve_sign_url?: string
  attachment_list?: ListedFile[]
  approve_discuss?: { total?: number; list?: DiscussEntry[] }
}

/** A ProcessNode prepared for display: no list is missing, and it stores what is expanded. */
export interface ApprovalNode extends ProcessNode {
  firm_id: Id
  from_admin_info: Person[]
  to_admin: Person[]
  attachment_list: Attachment[]
  approve_discuss: { total: number; list: DiscussEntry[] }
  /** Whether all receivers are listed. */
  markShow: boolean
  /** Whether the remark is cut to one line. */
  isHide: boolean
}

/** A step of the approval that is configured for a record. */
export interface ApprovalStep {
  approve_name: string
  title: string
  admin_user?: Person[]
  is_pre_sign?: number
  is_after_sign?: number
  is_hand_over?: number
  /** 1 while this step is being approved. */
  approve_status?: number
}

interface Approved {
  firm_id: Id
  process_node?: ProcessNode[]
  approve_node?: Omit<ApprovalStep, 'title'>[]
}

export const shownFiles = (files: ListedFile[] = []) =>
  files.map(file => ({
    ...file,
    fileurl: file.url || file.fileurl || '',
    filetype: file.imagetype || file.filesuffix || file.filetype || '',
  }))

/** The approval history of a record, copied so that the view may change it. */
export const approvalNodes = ({ firm_id, process_node }: Approved): ApprovalNode[] =>
  (process_node ?? []).map(node => {
    const { total, list } = node.approve_discuss ?? {}
    const comments = list ?? []
    return {
      ...node,
      firm_id,
      from_admin_info: node.from_admin_info ?? [],
      to_admin: [...(node.to_admin_info ?? [])],
      attachment_list: shownFiles(node.attachment_list),
      approve_discuss: {
        total: total ?? comments.length,
        list: comments.map(entry => ({ ...entry, attachment_list: shownFiles(entry.attachment_list) })),
      },
      markShow: false,
      isHide: true,
    }
  })

export const approvalSteps = ({ approve_node }: Approved): ApprovalStep[] =>
  (approve_node ?? []).map(step => ({ ...step, title: step.approve_name }))

/** Groups the nodes by submission. A cycle ends with the node whose `is_over` is 1. */
export function approvalCycles(nodes: ApprovalNode[]) {
  const cycles: ApprovalNode[][] = [[]]
  for (const node of nodes) {
    cycles.at(-1)?.push(node)
    if (node.is_over === 1) cycles.push([])
  }
  return cycles.filter(cycle => cycle.length)
}

export const flowStatusStyles: Readonly<Record<string, { text: string; color: string }>> = {
  1: { text: '审批中', color: '#2765D7' },
  '-1': { text: '审批驳回', color: '#F89207' },
  '-2': { text: '审批撤回', color: '#F89207' },
  '-3': { text: '审批退回', color: '#F56C6C' },
  96: { text: '后加签', color: '#6BC75F' },
  97: { text: '前加签', color: '#999999' },
  98: { text: '转交', color: '#999999' },
  99: { text: '审批通过', color: '#6BC75F' },
}

/** A step as `ChainDrawer` shows it. */
export interface ChainStep {
  title: string
  people: Person[]
  icon?: string
  tag?: string
}

function addedBy({ is_pre_sign, is_after_sign, is_hand_over }: ApprovalStep) {
  if (is_pre_sign) return { title: '前加签', icon: asset('static/sign/pre-sign.png') }
  if (is_after_sign) return { title: '后加签', icon: asset('static/sign/after-sign.png') }
  if (is_hand_over) return { title: '转交', icon: asset('static/sign/hand-sign.png') }
  return {}
}

export const recordChain = (steps: ApprovalStep[]): ChainStep[] => [
  ...steps.map(step => ({
    title: step.title,
    people: step.admin_user ?? [],
    ...(step.approve_status === 1 && { tag: '审批中' }),
    ...addedBy(step),
  })),
  { title: '审批结束', people: [] },
]
