// @vitest-environment node
import { expect, test, vi } from 'vitest'
import { meaningOf } from '@/utils/meanings'
import type { CallNames, Kind } from './declarations'
import { partner } from './fields'
import { declaredCalls, kinds, tiles } from './kinds'
import { startTrial } from './server.trial'
import { type Data, groupBy, sum } from './values'

/**
 * Fields that a type reads although no record or line has them, with the place in its code: `misread` by the type
 * itself, `unadded` by a sum or filter that it calls.
 */
const [misread, unadded] = vi.hoisted(() => [new Map<string, string>(), new Map<string, string>()])
/** The fields that lines have. Lines are stored as they are sent. */
const held = vi.hoisted(() => new Set<string>())
vi.mock('./view', async original => {
  const { view } = await original<typeof import('./view')>()
  const watched = new WeakMap<object, Data>()
  function watch(record: Data, owner: string, isKnown: (name: string) => unknown): Data {
    const known = watched.get(record)
    if (known) return known
    const watching = new Proxy(record, {
      get(_, name, self) {
        const field = `${String(name)} of ${owner}`
        if (!(name in record) && !isKnown(String(name)) && !misread.has(field)) {
          const frames = new Error().stack?.split('\n').slice(2) ?? []
          // Skip shared functions such as `sum`, to find the type that calls them. `only` may read missing fields.
          const reader = frames.find(
            frame => !/(values|call|search)\.ts|<anonymous>/.test(frame) || frame.includes('at only '),
          )
          const [place] = /(types\/.*|define\.ts):\d+(?=:)/.exec(reader ?? '') ?? []
          if (place) (reader === frames[0] ? misread : unadded).set(field, place)
        }
        const value = Reflect.get(record, name, self)
        if (!Array.isArray(value)) return value
        return value.map(line => {
          if (Object(line) !== line) return line
          for (const part of Object.keys(line)) held.add(`${part} of ${field}`)
          return watch(line, field, part => part in record || part === 'toJSON')
        })
      },
    })
    watched.set(record, watching)
    return watching
  }
  return {
    view: (...[call, marking, row]: Parameters<typeof view>) =>
      watch(view(call, marking, row), marking, name => call.kinds.get(marking)?.accepts.has(name)),
  }
})

const warn = vi.spyOn(console, 'warn')
const error = vi.spyOn(console, 'error')
const files = Object.entries(
  import.meta.glob<string>('./**/*.ts', { query: '?raw', import: 'default', eager: true }),
)
const misreads = (found = [...misread, ...unadded]) =>
  found.flatMap(([field, place]) => {
    if (held.has(field)) return []
    const [name, marking] = field.split(' of ')
    // `fieldsOf` reads the field in `define.ts`: report the files that name it.
    const namers = files.flatMap(([file, text]) =>
      text.includes(`fieldsOf('${marking}'`) && text.includes(`'${name}'`) ? file : [],
    )
    return `${place.startsWith('define') ? namers : place} reads ${field}, which no record has`
  })
const asks = /(?:call\.(?:find|record|all|shown|add|ask|names|usersOf)|fieldsOf)\(\s*'(\w+)'/g
const asked = files.flatMap(([file, text]) =>
  [...text.matchAll(asks)].map(([, marking = '']) => ({ file, marking })),
)
const strangers = asked.flatMap(({ file, marking }) =>
  kinds.has(marking) ? [] : `${file} asks for ${marking}, but there is no such type`,
)
// If seeds are refused, the reason can be a misspelt field or type: report these, too.
const trial = await startTrial().catch(failure => {
  throw new Error([failure.message, ...misreads(), ...strangers].join('\n'), { cause: failure })
})
const admin = await trial.as('admin')

test('every seed finds the records that it names', () => {
  expect(warn.mock.calls.flat()).toEqual([])
})

test('every field refers to a type that is declared or in the menu', () => {
  const known = new Set(['file', 'image', ...kinds.keys(), ...tiles.map(({ marking }) => marking)])
  const unknown = [...kinds.values()].flatMap(({ marking, refers, checks }) => {
    const fields = [...checks.record, ...Object.values(checks.lines).flat()]
    const targets = [...Object.values(refers ?? {}), ...fields.map(({ to }) => to ?? [])].flat()
    return targets.filter(target => !known.has(target)).map(target => `${marking} refers to ${target}`)
  })
  expect(unknown).toEqual([])
})

test('the app recognises fields with yuan by their names', () => {
  const unknown = [...kinds.values()].flatMap(({ marking, checks }) =>
    [...checks.record, ...Object.values(checks.lines).flat()]
      .filter(({ name, decimals }) => decimals === 2 && !/^(money|price)$/.test(meaningOf(name) ?? ''))
      .map(({ name }) => `${name} of ${marking}`),
  )
  expect(unknown, 'These lose cents until src/utils/meanings.ts has a line for them').toEqual([])
})

test('types ask only for types that exist', () => {
  expect(asked.length).toBeGreaterThan(100)
  expect(strangers).toEqual([])
})

test('every type that refers to an account declares what it moves', () => {
  const silent = [...kinds.values()].filter(
    ({ moves, references }) => !moves && references.some(({ to }) => to === 'firm_account'),
  )
  expect(
    silent.map(({ marking }) => marking),
    'Without `moves`, their money is missing from the ledger. If another record moves it: `moves: () => []`',
  ).toEqual([])
})

test('all ledger entries have a subject, and the partner of their record', async () => {
  const moved: Data[] = (await admin('/finance/account/trade/list', {})).data.list
  const ofRecord = groupBy(moved, ({ bills_id }) => bills_id)
  const isFiled = ({ bills_id, funds_type_name }: Data) =>
    // Transfers between accounts add up to 0 and need no subject.
    funds_type_name || Number(sum(ofRecord.get(String(bills_id)), 'trade_money')) === 0
  const isNamed = ({ marking, trade_object }: Data) =>
    trade_object || !kinds.get(marking)?.references.some(({ to }) => to === partner)
  const silent = moved.filter(entry => !isFiled(entry) || !isNamed(entry))
  expect(
    silent.map(({ marking }) => marking),
    'Records without `funds_type` need a `subject` in `moves`, those without `payer_unit` or `payer_name` a `party`',
  ).toEqual([])
})

test('every right that is checked is in the menu, or above one that is', () => {
  const held = ['allDel', ...tiles.flatMap(({ right, buttons }) => [right, ...buttons])]
  const isHeld = (right = '') => !right || held.some(known => `${known}/`.startsWith(`${right}/`))
  const all = [...kinds.values()]
  const answers = [
    ...declaredCalls,
    ...all.flatMap(({ reads, actions }) => Object.entries({ ...reads, ...actions })),
  ]
  const unknown = [
    ...all.flatMap(({ marking, rights, choosers }) =>
      [...Object.values(rights).flat(), ...choosers].flatMap(right =>
        isHeld(right) ? [] : [[marking, right]],
      ),
    ),
    ...answers.filter(([, answer]) => typeof answer === 'object' && ![answer[0]].flat().every(isHeld)),
  ]
  expect(unknown, 'No entry in server/menu/ has these').toEqual([])
})

const types = [...kinds.values()].filter(({ api }) => api.length)

/** Makes one of the five usual calls, if the type has it. */
async function call({ api, calls }: Kind, name: keyof CallNames, body?: object, id?: number): Promise<Data> {
  const path = calls?.[name] ?? name
  return path ? admin([api[0], path, id].filter(Boolean).join('/'), body) : { code: 200, msg: '', data: {} }
}

test.each(types)('$marking answers with its settings, its list and its first record', async kind => {
  const { marking, search, rights } = kind
  expect(rights.see, 'The menu has no entry for this type, so it has to name its right').toBeDefined()
  const settings = await admin('/system/table_setting/get_set', { tab_type: 2, marking })
  const offered = settings.data.map(({ prop }: Data) => prop)
  expect(offered, 'If the type has no field of this name, `search` needs the whole field').toEqual(
    search?.map(field => (typeof field === 'string' ? field : field.name)) ??
      expect.arrayContaining(['firm_id']),
  )
  expect(await admin('/system/form_setting/get_from_set', { marking })).toMatchObject({ code: 200 })
  const answer = await call(kind, 'list', { page: 1, page_size: 10, search_field: {} })
  expect(answer).toMatchObject({ code: 200 })
  const id = answer.data.list?.[0]?.id
  if (id) {
    const seen = await call(kind, 'look', undefined, id)
    expect(seen).toMatchObject({ code: 200 })
    const copied = await call(kind, 'add', { ...seen.data, id: '' })
    expect(copied.msg, 'The server refuses its own values').not.toMatch(/无效|有效|小数|选项|大于0/)
  }
  expect(error.mock.calls).toEqual([])
})

test('types read only fields that records have', () => {
  expect(misreads()).toEqual([])
})

test('boards and reports add up only fields that records have', async () => {
  const { id } = (await admin('/project/project/list', {})).data.list[0]
  for (const [path] of declaredCalls) await admin(`${path}/${id}`, {})
  expect(misreads([...unadded])).toEqual([])
})

test('records with nonsense can still be opened, edited and listed', async () => {
  for (const kind of types)
    for (const value of [null, 'x', { a: 1 }, [null, 1, { id: {} }]]) {
      const { marking, fields, lines } = kind
      const names = [...fields.keys(), ...Object.keys(lines)]
      const nonsense = Object.fromEntries(names.map(name => [name, value]))
      const get = async (name: keyof CallNames, body?: object, id?: number) => {
        const { code, data } = await call(kind, name, body, id)
        expect([0, 200], `${name} of ${marking}`).toContain(code)
        return data
      }
      const id = (await get('add', nonsense))?.id
      if (id) await get('look', undefined, id)
      await get('edit', { ...nonsense, id })
      await get('list', { search_field: {} })
    }
})
