import type { Call } from './declarations'
import { type Data, ids } from './values'

export interface Stored {
  id: number
  stored: string
  name: string
  extension: string
}

/** The files with the ids in "5,9". Pages read the same property by different names, so each file has them all. */
export const fileList = (call: Call, value: unknown): Data[] =>
  ids(value).flatMap(id => {
    const file = call.database.get<Stored>('SELECT id, stored, name, extension FROM files WHERE id = ?', id)
    return file ? describe(call, file) : []
  })

export function describe({ origin }: Call, { id, stored, name, extension }: Stored) {
  const url = `${origin}/files/${stored}`
  return {
    id,
    filename: name,
    url,
    fileurl: url,
    filetype: extension,
    imagetype: extension,
    filesuffix: extension,
  }
}
