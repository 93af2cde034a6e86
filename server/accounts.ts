import { createHash, randomBytes, scrypt, scryptSync, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'
import { LiveCall } from './call'
import type { Database } from './database'
import type { Answers, Call, Session } from './declarations'
import { refuse } from './values'

const minutes = 60_000
const lifetimes = { login: 30 * 24 * 60 * minutes, upload: 10 * minutes, live: 60 * minutes }
type Purpose = keyof typeof lifetimes

interface Account {
  user: number
  space: number
  salt: string
  hash: string
  rights: string
}

const digest = (token: string) => createHash('sha256').update(token).digest('hex')

/** Opens a session and returns its token. Only the digest of the token is stored. */
export function openSession(database: Database, user: number, purpose: Purpose) {
  const token = randomBytes(32).toString('hex')
  database.run('DELETE FROM sessions WHERE expires < ?', Date.now())
  database.run(
    'INSERT INTO sessions (hash, user, purpose, expires) VALUES (?, ?, ?, ?)',
    digest(token),
    user,
    purpose,
    Date.now() + lifetimes[purpose],
  )
  return token
}

export function sessionOf(database: Database, token: unknown, purpose: Purpose): Session | undefined {
  const hash = digest(String(token))
  const account = database.get<Account>(
    `SELECT accounts.* FROM sessions JOIN accounts USING (user)
     WHERE sessions.hash = ? AND purpose = ? AND expires > ?`,
    hash,
    purpose,
    Date.now(),
  )
  return account && { ...identity(account), hash }
}
const identity = ({ user, space, rights }: Account): Session => ({ user, space, rights: JSON.parse(rights) })

/** What is stored instead of a password. */
type Secret = Pick<Account, 'salt' | 'hash'>
const length = 64
const scramble = promisify<string, string, number, Buffer>(scrypt)

const newSalt = () => randomBytes(16).toString('hex')
async function secretOf(password: string): Promise<Secret> {
  const salt = newSalt()
  return { salt, hash: (await scramble(password, salt, length)).toString('hex') }
}
/** The same synchronously, for seeds: the server accepts no calls yet. */
export function firstSecret(password: string): Secret {
  const salt = newSalt()
  return { salt, hash: scryptSync(password, salt, length).toString('hex') }
}
const fits = async (password: unknown, { salt, hash }: Secret) =>
  timingSafeEqual(await scramble(String(password), salt, length), Buffer.from(hash, 'hex'))
/** Stands in for unknown accounts, so that the response time doesn't tell which accounts exist. */
const nobody = { salt: '', hash: '00'.repeat(length) }

export function addAccount(
  database: Database,
  { user, space, rights }: Session,
  account: string,
  { salt, hash }: Secret,
) {
  database.run(
    'INSERT INTO accounts (user, account, space, salt, hash, rights) VALUES (?, ?, ?, ?, ?, ?)',
    user,
    account,
    space,
    salt,
    hash,
    JSON.stringify(rights),
  )
}
const accountOf = (database: Database, account: unknown) =>
  database.get<Account>('SELECT * FROM accounts WHERE account = ?', String(account ?? '').trim())

/**
 * Does slow work, such as hashing a password, while the server answers other calls. The function that it returns does
 * the rest synchronously, in a transaction.
 */
export type Slow = (call: Call) => Promise<() => unknown>

/** Refuses if the password was changed while the hash was being computed. */
function needSame(database: Database, { user, hash }: Account, refusal: string) {
  const same = database.get('SELECT 1 FROM accounts WHERE user = ? AND hash = ?', user, hash)
  if (!same) refuse(refusal)
}

export const login: Slow = async ({ database, body, origin }) => {
  const account = accountOf(database, body.account)
  const isRight = await fits(body.password, account ?? nobody)
  return () => {
    if (!isRight || !account) refuse('账号或密码错误')
    needSame(database, account, '账号或密码错误')
    const { user } = new LiveCall(database, identity(account), { origin })
    const { id, username, firm_id, firm_name, photo_url, phone, email } = user
    return {
      id,
      username,
      firm_id,
      firm_name,
      photo_url,
      phone,
      email,
      token: openSession(database, id, 'login'),
    }
  }
}

/** A new account always gets a new company: entering the name of an existing one must not open its records. */
export const register =
  (defaultPassword: string): Slow =>
  async ({ database, body }) => {
    const account = String(body.account ?? '').trim()
    const password = String(body.password || defaultPassword)
    const name = String(body.firm_name ?? '').trim() || `${account}的公司`
    if (!account || account.length > 50) refuse('请填写注册手机号')
    if (!password) refuse('请填写密码')
    const secret = await secretOf(password)

    return () => {
      if (accountOf(database, account)) refuse('该账号已注册')
      const [firm, user] = [database.nextId(), database.nextId()]
      const session = { user, space: firm, rights: ['*', 'allDel'] }
      const call = new LiveCall(database, session)
      call.add('firm', { id: firm, name, status: 1 })
      call.add('admin_user', {
        id: user,
        username: account,
        phone: account,
        firm_id: firm,
        on_job_status: 1,
      })
      addAccount(database, session, account, secret)
    }
  }

/** Changes the password, and ends the user's other sessions. */
export const changePassword: Slow = async ({ database, session, body }) => {
  const { org_password, new_password, verify_password } = body
  const account = database.get<Account>('SELECT * FROM accounts WHERE user = ?', session.user)
  if (!account || !(await fits(org_password, account))) refuse('原密码错误')
  if (!new_password || new_password !== verify_password) refuse('请与新密码保持一致!')
  if (new_password === org_password) refuse('新密码必须与当前密码不同!')
  const { salt, hash } = await secretOf(String(new_password))
  return () => {
    needSame(database, account, '原密码错误')
    database.run('UPDATE accounts SET salt = ?, hash = ? WHERE user = ?', salt, hash, session.user)
    database.run('DELETE FROM sessions WHERE user = ? AND hash <> ?', session.user, session.hash ?? '')
  }
}

export const accountCalls: Answers = {
  /** A phone gets the notifications of the user who signed in on it last. */
  '/admin/user/bind_cid': ({ database, session, body }) => {
    const device = String(body.client_id ?? '')
    database.run('UPDATE sessions SET device = NULL WHERE device = ?', device)
    database.run('UPDATE sessions SET device = ? WHERE hash = ?', device || null, session.hash ?? '')
  },
  '/admin/user/edit_info': call => {
    if (String(call.body.id) !== String(call.session.user)) refuse('只能修改自己的资料')
    const text = (name: string) => String(call.body[name] ?? '').trim()
    if (!text('username')) refuse('请输入姓名')
    const [username, photo, email, phone] = ['username', 'photo', 'email', 'phone'].map(text)
    call.change(call.user, { username, photo, email, phone })
  },
}
