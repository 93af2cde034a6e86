import { isPhone } from './device'

interface Outgoing {
  method?: string
  headers?: Record<string, string>
  body?: string | FormData | null
}

/**
 * `fetch` with a limit of time. On a phone the shell sends the request: the app's pages have an origin of their own
 * there, so a web view would first ask the server's leave, and a server made for phones knows nothing of that.
 */
export const fetchWithin = (milliseconds: number, url: string, request: Outgoing = {}) =>
  isPhone
    ? fetchByShell(milliseconds, url, request)
    : fetch(url, { ...request, signal: AbortSignal.timeout(milliseconds) })

async function fetchByShell(limit: number, url: string, { method = 'GET', headers, body }: Outgoing) {
  const form = body instanceof FormData && new Response(body)
  const content = form
    ? { data: await toBase64(await form.blob()), dataType: 'file' as const }
    : { data: body ?? undefined }
  const { CapacitorHttp } = await import('@capacitor/core')
  const answer = CapacitorHttp.request({
    url,
    method,
    headers: { ...headers, ...(form && { 'Content-Type': form.headers.get('Content-Type') ?? '' }) },
    ...content,
    // These count for each step anew. They only end what nobody waits for any more.
    connectTimeout: limit,
    readTimeout: limit,
  })
  const late = new Promise<never>((_, end) =>
    setTimeout(() => end(new DOMException('No answer in time', 'TimeoutError')), limit),
  )
  const { data, status } = await Promise.race([answer, late]).catch(failure => {
    throw failure instanceof DOMException ? failure : new TypeError(failure.message)
  })
  // The shell has read JSON already.
  return new Response(typeof data === 'string' ? data : JSON.stringify(data), { status })
}

const toBase64 = (content: Blob) =>
  new Promise<string>((done, fail) => {
    const reader = new FileReader()
    reader.onload = () => done(String(reader.result).replace(/^.*?,/, ''))
    reader.onerror = () => fail(reader.error)
    reader.readAsDataURL(content)
  })
