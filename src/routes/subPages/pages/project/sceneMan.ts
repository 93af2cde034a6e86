import { readApi, reasonOf } from '@/api'
import { recordApi } from '@/api/records'
import { toast } from '@/platform/messages'
import type { Id } from '@/records/record'

/** A person who works, or has worked, on a construction site. */
export interface SceneMan {
  id: Id
  scene_admin_id: Id
  scene_admin_name: string
  scene_type_name: string
  /** 1: has an account of the company, 2: works for a partner. */
  type: number
  /** 0: has left, 1: is on the site. */
  scene_status: Id
  enter_time: string
  exit_time: string
  remark: string
}

const url = '/project/scene_man'
export const { look, add, edit, remove } = recordApi<SceneMan>(url)

/** Loads a person. On failure, the user sees a message and the result is undefined. */
export async function findMan(id: Id) {
  try {
    return await look(id)
  } catch (failure) {
    toast(reasonOf(failure, '获取详情失败'))
    return undefined
  }
}

/** Unlike other lists, this one shows a page at a time instead of loading more. */
export const listSceneMen = (body: { page: number; project_id: string; scene_type_id: Id }) =>
  readApi<{ list: SceneMan[]; pages: number }>(`${url}/list`, { ...body, pageSize: 10 })
