import { recordApi } from '@/api/records'
import type { Id } from '@/records/family'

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

export const sceneMen = recordApi<SceneMan>('/project/scene_man')
