import { type ApiResult, readApi } from '@/api'
import { parseAnswer } from '@/api/answers'
import { apiBaseUrl } from '@/api/request'
import { isPhone } from '@/platform/device'
import type { Attachment } from '@/platform/files'
import { fetchWithin } from '@/platform/http'
import { getToken } from '@/platform/storage'
import { useUserStore } from '@/store/user'
import { storageUrl } from '@/utils/settings'

/** Where a file is sent to, and what goes with it. */
interface Receiver {
  url: string
  /** The form field of the file. */
  name: string
  header: Record<string, string>
  formData: Record<string, string>
}

/** After this time without progress, in ms, an upload is aborted. In total it may take longer. */
const patience = 30_000

/** Posts a file and gives the text of the answer, or an empty text if none came. */
export function sendFile(receiver: Receiver, file: File, onProgress?: (percent: number) => void) {
  const body = new FormData()
  for (const [field, value] of Object.entries(receiver.formData)) body.append(field, value)
  body.append(receiver.name, file)
  return isPhone ? sendByShell(receiver, body, file.size) : sendByBrowser(receiver, body, onProgress)
}

/**
 * Sends the files of one list one after the other. In parallel, they would share the connection, and on a weak one each
 * of them would time out.
 */
export function oneByOne<Sent extends unknown[], T>(send: (...file: Sent) => Promise<T>) {
  let last: Promise<unknown> = Promise.resolve()
  return (...file: Sent) => {
    const sent = last.then(() => send(...file))
    last = sent.catch(() => {})
    return sent
  }
}

/** The phone's shell reports no progress, so the time limit depends on the size: at least 10 kB a second. */
const sendByShell = ({ url, header }: Receiver, body: FormData, size: number) =>
  fetchWithin(patience + Math.ceil(size / 10), url, { method: 'POST', headers: header, body })
    .then(answer => answer.text())
    .catch(failure => {
      console.error(failure)
      return ''
    })

function sendByBrowser(receiver: Receiver, body: FormData, onProgress?: (percent: number) => void) {
  return new Promise<string>(resolve => {
    const request = new XMLHttpRequest()
    let stalled: ReturnType<typeof setTimeout>
    const moved = () => {
      clearTimeout(stalled)
      stalled = setTimeout(() => request.abort(), patience)
    }
    request.upload.onprogress = ({ loaded, total }) => {
      moved()
      onProgress?.(Math.floor((loaded / total) * 100))
    }
    request.onloadend = () => {
      clearTimeout(stalled)
      resolve(request.responseText)
    }
    request.open('POST', receiver.url)
    for (const [name, value] of Object.entries(receiver.header)) request.setRequestHeader(name, value)
    request.send(body)
    moved()
  })
}

/** The business server as a receiver, with the current login token. */
export const businessServer = (formData: Record<string, string> = {}): Receiver => ({
  url: `${apiBaseUrl.replace(/\/$/, '')}/basics/file/upload`,
  name: 'file',
  header: { Token: getToken() },
  formData,
})

/** Reads the stored file from the text of an answer. Throws an object whose `msg` is for the user. */
export function readAnswer(text: string): Attachment {
  let answer: ApiResult<Attachment> | null
  try {
    answer = parseAnswer(text)
  } catch {
    answer = null
  }
  if (answer?.code === 200) return answer.data
  throw { msg: answer?.msg || '上传失败' }
}

/** Stores a file on the business server. Rejects with an object whose `msg` is for the user. */
export const uploadFile = async (file: File, formData: Record<string, string> = { Token: getToken() }) =>
  readAnswer(await sendFile(businessServer(formData), file))

const getUploadToken = (provider: string) =>
  readApi<{ token: string }>(`/basics/file/upload/token/${provider}`)

/** The name of a file in the object storage. */
export const objectKey = (filename: string) =>
  `brelvo_new/new_brelvo_cn/${Date.now()}_${Math.floor(Math.random() * 10_000) + 1}${filename}`

/** Stores a file in the object storage, where its name ends with `ending`. Rejects like `uploadFile`. */
export async function storeFile(file: File, ending: string, onProgress: (percent: number) => void) {
  const { token } = await getUploadToken('qiniu')
  const formData = {
    token,
    key: objectKey(ending),
    admin: String(useUserStore().userInfo?.id ?? ''),
  }
  const receiver = { url: storageUrl, name: 'file', header: {}, formData }
  return readAnswer(await sendFile(receiver, file, onProgress))
}
