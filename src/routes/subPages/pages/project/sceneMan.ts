import { readApi, reasonOf } from '@/api'
import { recordApi } from '@/api/records'
import { toast } from '@/platform/messages'
import type { Id } from '@/records/record'

/** Somebody who works, or worked, on the site of a project. */
export interface SceneMan {
  id: Id
  scene_admin_id: Id
  scene_admin_name: string
  scene_type_name: string
  /** 1: somebody with an account of the company, 2: of its partner. */
  type: number
  /** 0: has left, 1: is there. */
  scene_status: Id
  enter_time: string
  exit_time: string
  remark: string
}

const url = '/project/scene_man'
export const { look, add, edit, remove } = recordApi<SceneMan>(url)

/** What is known of somebody. The user is told when it can't be had. */
export async function findMan(id: Id) {
  try {
    return await look(id)
  } catch (failure) {
    toast(reasonOf(failure, '获取详情失败'))
    return undefined
  }
}

/** Unlike other lists, this one is read a page at a time. */
export const listSceneMen = (body: { page: number; project_id: string; scene_type_id: Id }) =>
  readApi<{ list: SceneMan[]; pages: number }>(`${url}/list`, { ...body, pageSize: 10 })
