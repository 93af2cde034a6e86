import { raise } from '@/platform/events'
import { fetchWithin } from '@/platform/http'
import { notice, toast } from '@/platform/messages'
import { relaunch } from '@/platform/pages'
import { followsOtherTab } from '@/platform/session'
import {
  getServeUrl,
  getToken,
  removeDepartment,
  removeStation,
  removeToken,
  removeUserInfo,
} from '@/platform/storage'
import { defaultApiBaseUrl } from '@/utils/settings'
import { parseAnswer } from './answers'

// biome-ignore lint/suspicious/noExplicitAny: what the server sends depends on the call
export interface ApiResult<T = any> {
  code: number
  msg: string
  data: T
}
interface RequestOptions {
  /** A path of the business server. */
  url: string
  method: 'GET' | 'POST' | 'get' | 'post'
  data?: object | undefined
  /** The call only reads, or can be repeated without harm. If no answer comes, it has simply failed. */
  repeatable?: boolean
  /** Doesn't show a refusal, for calls that the user hasn't asked for. */
  quiet?: boolean
}
const unreachable = '请检查服务器地址'
/**
 * No answer came, or none that can be read. The server may still have done its work: a payment may exist although its
 * answer took too long.
 */
export class NoAnswer {
  constructor(readonly msg = unreachable) {}
}
/** The message that the user sees for a failure: the server's, if there is one. */
export function reasonOf(failure: unknown, otherwise = '加载失败') {
  const { msg } = (failure ?? {}) as { msg?: unknown }
  return typeof msg === 'string' && msg.trim() ? msg : otherwise
}
/** Whether a retry can help. It can't if the user lacks a right or the record is deleted. */
export const mayRetry = (reason: string) => !/权限|已删除/.test(reason)
/** Counts the user's changes on the server, including possible ones. Data read before the last one may be outdated. */
export let changeCount = 0

interface Outgoing {
  url: string
  headers?: Record<string, string>
  timeout?: number
}

/** The address of the business server, as it was when the app started. */
export const apiBaseUrl = getServeUrl() || defaultApiBaseUrl

/** Completes a request to the business server: full address, time limit, login token. */
export function requestHook<T extends Outgoing>(request: T) {
  const own = !/^http/.test(request.url)
  const token = own && getToken()
  return {
    ...request,
    url: own ? apiBaseUrl + request.url : request.url,
    timeout: 10_000,
    headers: { ...request.headers, ...(token ? { Token: token } : {}) },
  }
}

let signOutShown = false

async function forceSignOut(msg: string, delay: number) {
  await notice(msg)
  if (followsOtherTab()) return
  removeUserInfo()
  removeToken()
  removeStation()
  removeDepartment()
  await new Promise(done => setTimeout(done, delay))
  relaunch('pages/login/index')
}

/**
 * Sends a request to the business server. Resolves with the whole result if its code is 200, else rejects with an
 * object whose `msg`, if it has one, is for the user.
 */
// biome-ignore lint/suspicious/noExplicitAny: see ApiResult
export async function requestApi<T = any>({
  url,
  method,
  data,
  repeatable,
  quiet,
}: RequestOptions): Promise<ApiResult<T>> {
  // The account has changed in another tab: this tab reloads, so the call never ends.
  if (followsOtherTab()) return new Promise(() => {})
  const token = getToken()
  const isOffline = !navigator.onLine
  let result: ApiResult<T>
  try {
    result = parseAnswer(await send(url, method.toUpperCase(), data))
  } catch (error) {
    console.error(error)
    if (!repeatable) changeCount++
    // A request sent while offline hasn't reached the server.
    const hasDoneNothing = repeatable || (isOffline && error instanceof TypeError)
    throw hasDoneNothing ? { msg: unreachable } : new NoAnswer()
  }
  const { code, msg } = result
  const isEmpty = code === undefined && !msg
  if (!repeatable && (code === 200 || isEmpty)) changeCount++
  if (code === 200) return result
  if (isEmpty) throw repeatable ? { msg } : new NoAnswer(msg)
  if (code === 0 && !quiet) toast(msg)
  if (code === 404) throw { code, msg: '地址不存在' }
  if (code === 500) throw { code }
  // An answer to an earlier session doesn't end this one: the user has signed out or signed in again since.
  if (code === 100 && !signOutShown && token === getToken()) {
    signOutShown = true
    void forceSignOut(msg, 500).finally(() => {
      signOutShown = false
    })
  }
  if (code === 1024) void forceSignOut(msg, 200)
  if (code === 1040 && Array.isArray(result.data))
    raise('warningVisible', { title: msg, content: result.data.map(entry => `${entry.msg}\n`).join('') })
  throw result
}

/** Fetches the data of a call, by POST if there is a body, else by GET. */
export const readApi = async <T>(url: string, data?: object) =>
  (await requestApi<T>({ url, method: data ? 'POST' : 'GET', data, repeatable: true })).data

async function send(path: string, method: string, data: object | undefined) {
  const { url, headers, timeout } = requestHook({ url: path })
  const query = method === 'GET' && data ? `?${new URLSearchParams(data as Record<string, string>)}` : ''
  const answer = await fetchWithin(timeout, url + query, {
    method,
    headers: method === 'POST' ? { ...headers, 'Content-Type': 'application/json' } : headers,
    body: method === 'POST' ? JSON.stringify(data ?? {}) : null,
  })
  return answer.text()
}
