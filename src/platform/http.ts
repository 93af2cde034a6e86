import { isPhone } from './device'

/*
 * On phones the app has its own origin, so its web view can only read from servers that allow it (CORS). Servers made
 * for phone apps don't. The native shell doesn't need their permission, so it sends the requests.
 */

interface Outgoing {
  method?: string
  headers?: Record<string, string>
  body?: string | FormData | null
}

/** `fetch` with a time limit. */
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
  // The shell has already parsed JSON.
  return new Response(typeof data === 'string' ? data : JSON.stringify(data), { status })
}

/**
 * Encodes a form with its files as browsers do. The shell's own encoding breaks names that aren't English, and iPhones
 * can't read the body of `new Response(form)`.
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

/** Fetches a file of any kind through the shell, as base64. The returned `url` is the final one, after redirects. */
export async function loadByShell(limit: number, url: string, headers: Record<string, string>) {
  const answer = await askShell(limit, { url, headers, responseType: 'arraybuffer' })
  if (answer.status >= 400) throw new Error(`${answer.status} for ${url}`)
  return { url: answer.url, data: String(answer.data) }
}

async function askShell(limit: number, request: import('@capacitor/core').HttpOptions) {
  const { CapacitorHttp } = await import('@capacitor/core')
  // The shell applies these limits to each step separately. They only end requests that the race below has given up.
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
