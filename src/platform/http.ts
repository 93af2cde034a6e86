import { isPhone } from './device'

/*
 * On a phone the app's pages have an origin of their own. A web view asks each server's leave before it reads anything
 * there, and servers made for phones know nothing of that. So the shell sends the requests: it needs no leave.
 */

interface Outgoing {
  method?: string
  headers?: Record<string, string>
  body?: string | FormData | null
}

/** `fetch` with a limit of time. */
export const fetchWithin = (milliseconds: number, url: string, request: Outgoing = {}) =>
  isPhone
    ? fetchByShell(milliseconds, url, request)
    : fetch(url, { ...request, signal: AbortSignal.timeout(milliseconds) })

async function fetchByShell(limit: number, url: string, { method = 'GET', headers, body }: Outgoing) {
  const form = body instanceof FormData && pack(body)
  const { data, status } = await askShell(limit, {
    url,
    method,
    headers: { ...headers, ...(form && { 'Content-Type': form.type }) },
    ...(form ? { data: await toBase64(form), dataType: 'file' } : { data: body ?? undefined }),
  })
  // The shell has read JSON already.
  return new Response(typeof data === 'string' ? data : JSON.stringify(data), { status })
}

/**
 * A form with its files, as browsers send it. The shell itself would break names that aren't English, and iPhones can't
 * read what `Response` makes of a form.
 */
function pack(form: FormData) {
  const boundary = `form-${Math.random()}`
  const quote = (name: string) => `"${name.replace(/["\r\n]/g, encodeURIComponent)}"`
  const parts = [...form].flatMap(([name, value]) => [
    `--${boundary}\r\nContent-Disposition: form-data; name=${quote(name)}`,
    value instanceof File
      ? `; filename=${quote(value.name)}\r\nContent-Type: ${value.type || 'application/octet-stream'}`
      : '',
    '\r\n\r\n',
    value,
    '\r\n',
  ])
  return new Blob([...parts, `--${boundary}--\r\n`], { type: `multipart/form-data; boundary=${boundary}` })
}

/** Gets a file of any kind through the shell, as base64. `url` is where it was found in the end. */
export async function loadByShell(limit: number, url: string, headers: Record<string, string>) {
  const answer = await askShell(limit, { url, headers, responseType: 'arraybuffer' })
  if (answer.status >= 400) throw new Error(`${answer.status} for ${url}`)
  return { url: answer.url, data: String(answer.data) }
}

async function askShell(limit: number, request: import('@capacitor/core').HttpOptions) {
  const { CapacitorHttp } = await import('@capacitor/core')
  // The shell counts these for each step anew. They only end what nobody waits for any more.
  const answer = CapacitorHttp.request({ ...request, connectTimeout: limit, readTimeout: limit })
  const late = new Promise<never>((_, end) =>
    setTimeout(() => end(new DOMException('No answer in time', 'TimeoutError')), limit),
  )
  return Promise.race([answer, late]).catch(failure => {
    throw failure instanceof DOMException ? failure : new TypeError(failure.message)
  })
}

const toBase64 = (content: Blob) =>
  new Promise<string>((done, fail) => {
    const reader = new FileReader()
    reader.onload = () => done(String(reader.result).replace(/^.*?,/, ''))
    reader.onerror = () => fail(reader.error)
    reader.readAsDataURL(content)
  })
