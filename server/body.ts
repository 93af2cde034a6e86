import type { IncomingMessage } from 'node:http'
import { largestForm } from './files'
import { type Data, Refusal, refuse } from './values'

const largestText = 2 * 1024 * 1024

/** Reads the body of a POST: JSON, or a form with a file. `admit` gets the start of a large form, and can refuse it. */
export async function bodyOf(
  request: IncomingMessage,
  takesFile: boolean,
  admit?: (start: Buffer) => void,
): Promise<Data> {
  const type = request.headers['content-type'] ?? ''
  if (takesFile && type.startsWith('multipart/form-data'))
    return form(await read(request, largestForm, admit), type)
  const text = String(await read(request, largestText))
  let body: unknown
  try {
    body = JSON.parse(text || '{}', own)
  } catch (error) {
    throw error instanceof Refusal ? error : new Refusal('请求内容不是有效的JSON', 0, 400)
  }
  // Some calls send a list of records instead of one.
  if ([body].flat().some(entry => !isRecord(entry))) throw new Refusal('请求内容无效', 0, 400)
  return body as Data
}
const isRecord = (value: unknown) => value instanceof Object && !Array.isArray(value)

/** More lines than users ever enter. They would slow down every list that contains the record. */
const mostLines = 10_000

/** Leaves out keys such as `toString`, which would replace the methods that every object has. */
function own(key: string, value: unknown) {
  if (Array.isArray(value) && value.length > mostLines) refuse(`一次最多提交${mostLines}行`)
  return key in Object.prototype ? undefined : value
}

/** The fields of a form come before its file, within this many bytes. */
const beginning = 16 * 1024

/** Reads the body to its end, even if it is too large: a client that is cut off would never see the answer. */
const read = (request: IncomingMessage, limit: number, admit?: (start: Buffer) => void) =>
  new Promise<Buffer>((resolve, reject) => {
    const chunks: Buffer[] = []
    let size = 0
    request.on('data', (chunk: Buffer) => {
      const isBeginning = size < beginning
      size += chunk.length
      if (size <= limit) chunks.push(chunk)
      else chunks.length = 0
      if (!admit || !isBeginning || size < beginning) return
      try {
        admit(Buffer.concat(chunks))
      } catch (refusal) {
        request.removeAllListeners('data').resume()
        reject(refusal)
      }
    })
    request.on('end', () =>
      size <= limit
        ? resolve(Buffer.concat(chunks))
        : reject(new Refusal('内容过大，文件不能超过30MB', 0, 413)),
    )
    request.on('error', reject)
  })

async function form(bytes: Buffer, type: string): Promise<Data> {
  const fields = await new Response(new Uint8Array(bytes), { headers: { 'Content-Type': type } })
    .formData()
    .catch(() => {
      throw new Refusal('上传内容无法识别', 0, 400)
    })
  const file = fields.get('file')
  return {
    ...Object.fromEntries(fields),
    file: file instanceof File && {
      name: file.name,
      type: file.type,
      bytes: Buffer.from(await file.arrayBuffer()),
    },
  }
}
