import { existsSync, mkdirSync } from 'node:fs'
import { join, resolve } from 'node:path'
import Libsql from 'libsql'
import { type Data, Refusal } from './values'

/** Space 0 holds what all companies share; every other space belongs to one group of companies. */
const tables = `
CREATE TABLE IF NOT EXISTS records (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  type TEXT NOT NULL,
  space INTEGER NOT NULL,
  creator INTEGER NOT NULL,
  createtime TEXT NOT NULL,
  approve_status INTEGER NOT NULL,
  data TEXT NOT NULL,
  flow TEXT,
  version INTEGER NOT NULL DEFAULT 1
);
CREATE INDEX IF NOT EXISTS records_of_type ON records (type, space);
CREATE INDEX IF NOT EXISTS records_newest ON records (creator, createtime, type, approve_status);

CREATE TABLE IF NOT EXISTS accounts (
  user INTEGER PRIMARY KEY,
  account TEXT NOT NULL UNIQUE,
  space INTEGER NOT NULL,
  salt TEXT NOT NULL,
  hash TEXT NOT NULL,
  rights TEXT NOT NULL
);
CREATE TABLE IF NOT EXISTS sessions (
  hash TEXT PRIMARY KEY,
  user INTEGER NOT NULL,
  purpose TEXT NOT NULL,
  expires INTEGER NOT NULL,
  device TEXT
);

-- The users involved in a record: 0 has to decide on it, 1 has decided, 2 got a copy, 3 was asked to decide.
CREATE TABLE IF NOT EXISTS shares (
  record INTEGER NOT NULL,
  user INTEGER NOT NULL,
  kind INTEGER NOT NULL,
  PRIMARY KEY (user, kind, record)
) WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS shares_of_record ON shares (record);

CREATE TABLE IF NOT EXISTS messages (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  user INTEGER NOT NULL,
  kind INTEGER NOT NULL,
  name TEXT NOT NULL,
  type TEXT NOT NULL,
  record INTEGER NOT NULL,
  createtime TEXT NOT NULL,
  unread INTEGER NOT NULL DEFAULT 1
);
CREATE INDEX IF NOT EXISTS messages_newest ON messages (user, createtime, unread);
CREATE INDEX IF NOT EXISTS messages_of_record ON messages (record);

CREATE TABLE IF NOT EXISTS files (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  stored TEXT NOT NULL UNIQUE,
  name TEXT NOT NULL,
  extension TEXT NOT NULL,
  creator INTEGER NOT NULL,
  createtime TEXT NOT NULL
);
CREATE TABLE IF NOT EXISTS seeded (type TEXT PRIMARY KEY);
`
/** Ids below this are reserved for seeds with a fixed id, such as companies. */
const firstId = 1000

type Value = string | number | null

/** A record without its approval history, which is long and seldom read. `data` is cached: don't change it. */
export interface Stored {
  id: number
  creator: number
  createtime: string
  approve_status: number
  version: number
  data: Readonly<Data>
}

interface Cached<Value> {
  value: Value
  sources: ReadonlySet<string>
}

const columns = 'id, creator, createtime, approve_status, version, data'
const parsed = ({ data, ...row }: Omit<Stored, 'data'> & { data: string }): Stored => ({
  ...row,
  data: JSON.parse(data),
})

/** Errors that keep the server from saving: the message for users, and what to do about it, for the log. */
const troubles: readonly [codes: RegExp, msg: string, remedy: string][] = [
  [
    /FULL|ENOSPC/,
    '服务器磁盘已满，内容未能保存',
    'The disk is full. Nothing is saved until there is room in',
  ],
  [
    /CORRUPT|NOTADB/,
    '服务器数据已损坏，请联系管理员',
    'The data is damaged. Put back a copy, or delete this folder to start over:',
  ],
  [
    /GONE/,
    '服务器数据已被删除，请重新启动服务器',
    'The data has been deleted. Restart the server to start over in',
  ],
  [
    /READONLY|CANTOPEN|IOERR|ConnectionFailed|EACCES|EPERM|EROFS|ENOTDIR|EEXIST/,
    '服务器无法保存数据，请联系管理员',
    'The server can neither read nor write its data. Look at the rights and the disk of',
  ],
]
export function troubleWith(folder: string, error: unknown) {
  const { code, message = '' } = Object(error) as Partial<NodeJS.ErrnoException>
  const [failed = ''] = typeof code === 'string' && code ? [code] : (/^ConnectionFailed/.exec(message) ?? [])
  const trouble = troubles.find(([codes]) => codes.test(failed))
  return trouble && new Refusal(trouble[1], 0, 500, `${trouble[2]} ${resolve(folder)}`)
}

/** The server's SQLite file. Confirmed changes are on the disk, even if the process is killed. */
export class Database {
  readonly #path: string
  readonly #file: Libsql.Database
  readonly #statements = new Map<string, Libsql.Statement<unknown[]>>()
  /** All records of a type, by type and space. Most calls read many, and few change any. */
  readonly #read = new Map<string, Map<number, ReadonlyMap<number, Stored>>>()
  /** Computed values. `sources` are the types that a value depends on: any change to their records drops it. */
  readonly #cached = new Map<string, Cached<unknown>>()
  /** The types read so far for the value that is being computed. */
  #sources = new Set<string>()
  readonly #types = new Map<number, string>()
  /** The types that the current transaction has written to. */
  readonly #written = new Set<string>()
  #version = 0

  constructor(readonly folder: string) {
    mkdirSync(folder, { recursive: true })
    this.#path = join(folder, 'business.db')
    this.#file = new Libsql(this.#path)
    this.#file.exec(
      'PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL; PRAGMA busy_timeout = 5000; PRAGMA cache_size = -64000',
    )
    const found = this.get<{ quick_check: string }>('PRAGMA quick_check(1)')?.quick_check
    if (found !== 'ok') throw Object.assign(new Error(found), { code: 'SQLITE_CORRUPT' })
    this.#file.exec(tables)
    if (!this.get("SELECT 1 FROM pragma_table_info('records') WHERE name = 'version'"))
      this.run('ALTER TABLE records ADD COLUMN version INTEGER NOT NULL DEFAULT 1')
    if (!this.get("SELECT 1 FROM sqlite_sequence WHERE name = 'records'"))
      this.run("INSERT INTO sqlite_sequence (name, seq) VALUES ('records', ?)", firstId)
  }

  all<Row>(sql: string, ...values: Value[]) {
    return this.#prepare(sql).all(values) as Row[]
  }
  get<Row>(sql: string, ...values: Value[]) {
    return this.#prepare(sql).get(values) as Row | undefined
  }
  run(sql: string, ...values: Value[]) {
    return Number(this.#prepare(sql).run(values).lastInsertRowid)
  }
  /** A record of a company, or one that all companies share. */
  record(type: string, space: number, id: number) {
    this.#sources.add(type)
    const known = this.#read.get(type)?.get(space)
    if (known) return known.get(id)
    const sql = `SELECT ${columns} FROM records WHERE id = ? AND type = ? AND space IN (0, ?)`
    const row = this.get<Parameters<typeof parsed>[0]>(sql, id, type, space)
    return row && parsed(row)
  }
  /** All records of a type by id, oldest first. */
  records(type: string, space: number): ReadonlyMap<number, Stored> {
    this.#sources.add(type)
    const known = this.#read.get(type)?.get(space)
    if (known) return known
    const sql = `SELECT ${columns} FROM records WHERE type = ? AND space IN (0, ?) ORDER BY id`
    const found = this.all<Parameters<typeof parsed>[0]>(sql, type, space)
    const rows = new Map(found.map(row => [row.id, parsed(row)]))
    this.#read.set(type, (this.#read.get(type) ?? new Map()).set(space, rows))
    return rows
  }
  /** The type of a record. It can be cached: types never change, and the ids of deleted records are not reused. */
  typeOf(id: number) {
    const known =
      this.#types.get(id) ?? this.get<{ type: string }>('SELECT type FROM records WHERE id = ?', id)?.type
    if (known) this.#types.set(id, known)
    return known ?? ''
  }
  /** The cached or newly computed value, with the types that it depends on. */
  cached<Value>(key: string, compute: () => Value) {
    const found = (this.#cached.get(key) as Cached<Value> | undefined) ?? this.#workOut(compute)
    this.#cached.set(key, found)
    for (const type of found.sources) this.#sources.add(type)
    return found
  }
  #workOut<Value>(compute: () => Value): Cached<Value> {
    const outer = this.#sources
    const sources = new Set<string>()
    this.#sources = sources
    try {
      return { value: compute(), sources }
    } finally {
      this.#sources = outer
    }
  }
  /** Must be called after each change of a record: drops everything cached that depends on its type. */
  changed(type: string) {
    this.#forget(type)
    this.#written.add(type)
  }
  #forget(type: string) {
    this.#read.delete(type)
    for (const [key, { sources }] of this.#cached) if (sources.has(type)) this.#cached.delete(key)
  }

  /** Runs `work` in a transaction: if it throws, nothing is saved. */
  transaction<Result>(work: () => Result) {
    // SQLite can still write to a deleted file, but the data would be lost when the process ends.
    if (!existsSync(this.#path)) throw Object.assign(new Error('The data file is missing'), { code: 'GONE' })
    this.#file.exec('BEGIN IMMEDIATE')
    // `data_version` changes when another process has written to the file: what is cached may be outdated.
    const version = this.get<{ data_version: number }>('PRAGMA data_version')?.data_version ?? 0
    if (version !== this.#version) {
      this.#read.clear()
      this.#cached.clear()
    }
    this.#version = version
    this.#written.clear()
    try {
      const result = work()
      this.#file.exec('COMMIT')
      return result
    } catch (error) {
      // If the disk is full, SQLite may already have rolled back.
      if (this.#file.inTransaction) this.#file.exec('ROLLBACK')
      for (const type of this.#written) this.#forget(type)
      // The ids of rolled-back records are given out again.
      if (this.#written.size) this.#types.clear()
      throw error
    }
  }
  /** A new id, unique among records and lines. */
  nextId() {
    this.run("UPDATE sqlite_sequence SET seq = seq + 1 WHERE name = 'records'")
    return this.get<{ seq: number }>("SELECT seq FROM sqlite_sequence WHERE name = 'records'")?.seq ?? firstId
  }
  close() {
    this.#file.close()
  }

  #prepare(sql: string) {
    const known = this.#statements.get(sql)
    if (known) return known
    const statement = this.#file.prepare(sql)
    this.#statements.set(sql, statement)
    return statement
  }
}
