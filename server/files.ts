import { randomBytes, randomInt } from 'node:crypto'
import { createReadStream, mkdirSync, rmSync, writeFileSync } from 'node:fs'
import type { ServerResponse } from 'node:http'
import { extname, join } from 'node:path'
import { openSession, sessionOf } from './accounts'
import { describe, type Stored } from './attachments'
import { LiveCall } from './call'
import type { Database } from './database'
import type { Answers, Call } from './declarations'
import { refuse } from './values'

const largest = 30 * 1024 * 1024
/** A form is slightly larger than its file. */
export const largestForm = largest + 64 * 1024

/** A file as it comes out of a form. */
interface Sent {
  name: string
  type: string
  bytes: Buffer
}
/** The only types that browsers may display. All others are downloaded. */
const shown: { readonly [extension: string]: string } = {
  png: 'image/png',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  gif: 'image/gif',
  webp: 'image/webp',
  bmp: 'image/bmp',
  pdf: 'application/pdf',
}

/** Stores a file. Its id and address are random, so that they can't be guessed. */
function keep(call: Call, sent: Partial<Sent> | undefined, key = '') {
  const { name = '', type = '', bytes } = sent ?? {}
  if (!Buffer.isBuffer(bytes)) refuse('请选择文件')
  if (bytes.length > largest) refuse('文件不能超过30MB')
  if (name.length > 200) refuse('文件名过长')
  const extension = (extname(name) || extname(key) || `.${type.split('/')[1]}`).slice(1).toLowerCase()
  const safe = /^[a-z0-9]{1,8}$/.test(extension) ? extension : 'bin'
  const file = {
    id: randomInt(2 ** 47),
    stored: `${randomBytes(16).toString('hex')}.${safe}`,
    name: name || `附件.${safe}`,
    extension: safe,
  }
  const folder = join(call.database.folder, 'files')
  mkdirSync(folder, { recursive: true })
  write(join(folder, file.stored), bytes)
  call.database.run(
    'INSERT INTO files (id, stored, name, extension, creator, createtime) VALUES (?, ?, ?, ?, ?, ?)',
    file.id,
    file.stored,
    file.name,
    file.extension,
    call.session.user,
    call.now,
  )
  return describe(call, file)
}

/** If writing fails, deletes the part that was written: it would keep a full disk full. */
function write(path: string, bytes: Buffer) {
  try {
    writeFileSync(path, bytes, { flag: 'wx', flush: true })
  } catch (error) {
    rmSync(path, { force: true })
    throw error
  }
}

export const fileCalls: Answers = {
  '/basics/file/upload': call => keep(call, call.body.file),
  '/basics/file/upload/token': call => ({
    token: openSession(call.database, call.session.user, 'upload'),
  }),
}

/**
 * The session of an upload token. This server also stands in for the object storage, which identifies users only by
 * this token.
 */
const uploader = (database: Database, token: unknown) =>
  sessionOf(database, token, 'upload') ?? refuse('上传凭证已失效')

/** Refuses an invalid token before the file is received. The fields of a form come before its file. */
export function needUploader(database: Database, form: Buffer) {
  const [, token] = /name="token"\r\n(?:[^\r\n]+\r\n)*\r\n([^\r\n]*)/.exec(form.toString('latin1')) ?? []
  uploader(database, token)
}
export function storageUpload({ database, body, origin }: Call) {
  const session = uploader(database, body.token)
  return keep(new LiveCall(database, session, { origin }), body.file, String(body.key ?? ''))
}

export function sendFile(database: Database, stored: string, response: ServerResponse, body: boolean) {
  const file = database.get<Stored>('SELECT * FROM files WHERE stored = ?', stored)
  const type = file && shown[file.extension]
  response.setHeader('X-Content-Type-Options', 'nosniff')
  if (!file) return response.writeHead(404).end()
  response.writeHead(200, {
    'Content-Type': type ?? 'application/octet-stream',
    'Content-Disposition': `${type ? 'inline' : 'attachment'}; filename*=UTF-8''${encodeURIComponent(file.name)}`,
    // A browser's own PDF viewer does not open inside a sandbox.
    'Content-Security-Policy': `default-src 'none'${file.extension === 'pdf' ? '' : '; sandbox'}`,
    'Cross-Origin-Resource-Policy': 'cross-origin',
    'Cache-Control': 'private, max-age=31536000, immutable',
  })
  if (!body) return response.end()
  createReadStream(join(database.folder, 'files', file.stored))
    .on('error', () => response.destroy())
    .pipe(response)
}
