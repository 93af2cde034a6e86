import { requestApi } from '@/api'
import type { AnyRecord } from '../record'

/** The records behind the ids in these kinds of fields: base path of the API, field with the name, unit for counts. */
const sources: Readonly<Record<string, readonly [api: string, name: string, unit: string]>> = {
  userNameSelect: ['/admin/user', 'username', '人'],
  projectSelect: ['/project/project', 'project_name', '个项目'],
  tenderProject: ['/tender/project', 'project_name', '个项目'],
}
export const namesRecords = (kind: string) => kind in sources

/**
 * Fetches the names behind the ids of a field, for records that came without them. `tell` first gets the number of ids,
 * and later the names, unless the user may not see them.
 */
export async function tellNames(kind: string, value: unknown, tell: (names: string) => void) {
  const ids = String(value ?? '').split(',')
  const [api, name, unit] = sources[kind] ?? []
  // Some fields hold the names themselves.
  if (!api || !name || !ids.every(id => Number(id) > 0)) return
  tell(`${ids.length}${unit}`)
  const look = (id: string) =>
    requestApi<AnyRecord>({
      url: `${api}/look/${encodeURIComponent(id)}`,
      method: 'GET',
      quiet: true,
      repeatable: true,
    })
  const found = await Promise.all(ids.map(look)).catch(() => [])
  const names = found.map(({ data }) => data?.[name])
  if (names.length && names.every(Boolean)) tell(names.join(','))
}
