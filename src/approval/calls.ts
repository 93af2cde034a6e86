import { requestApi } from '@/api'
import type { Id } from '@/forms/types'
import type { Person } from './flow'

interface ChainNode {
  approve_name: string
  admin_info?: Person[]
}

/** The approval steps of a record type, and who is notified at the end. */
export const getApproveType = (type: string) =>
  requestApi<{ node_list?: ChainNode[]; notify_info?: ChainNode }>({
    url: `/system/approve/type/${type}`,
    method: 'GET',
    repeatable: true,
  })

/** The nodes to which a record can be sent back. */
export const listMayNodes = (data: { firm_id: Id | undefined; process_id: Id; type: string }) =>
  requestApi<{ approve_name: string; approve_key: string }[]>({
    url: '/system/process/may_node',
    method: 'POST',
    data,
    repeatable: true,
  })

const decision = (url: string) => (data: object) => requestApi({ url, method: 'POST', data })
export const approveProcess = decision('/system/process/approve')
export const sendBackProcess = decision('/system/process/back_approve')
export const handOverProcess = decision('/system/process/hand_over')
export const preSignProcess = decision('/system/process/pre_sign')
export const afterSignProcess = decision('/system/process/aft_sign')
export const recallApproval = decision('/system/process/recall_approve')
export const discussProcess = decision('/system/process/discuss')
