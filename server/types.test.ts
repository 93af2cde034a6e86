// @vitest-environment node
import { expect, test, vi } from 'vitest'
import type { CallNames, Kind } from './declarations'
import { declaredCalls, kinds, tiles } from './kinds'
import { startTrial } from './server.trial'
import type { Data } from './values'

/** What a type reads of a record though no such record has it, with the place. */
const misread = vi.hoisted(() => new Map<string, string>())
vi.mock('./view', async original => {
  const { view } = await original<typeof import('./view')>()
  return {
    view: (...[call, marking, row]: Parameters<typeof view>) =>
      new Proxy(view(call, marking, row), {
        get(record, name, self) {
          const field = `${String(name)} of ${marking}`
          const isKnown =
            Object.getOwnPropertyDescriptor(record, name) ||
            call.kinds.get(marking)?.accepts.has(String(name))
          if (!isKnown && !misread.has(field)) {
            const [, , reader = ''] = new Error().stack?.split('\n') ?? []
            // What works with every type may ask for more than one has.
            const [place] = /(types\/.*|define\.ts):\d+(?=:)/.exec(reader) ?? []
            if (place) misread.set(field, place)
          }
          return Reflect.get(record, name, self)
        },
      }),
  }
})

const warn = vi.spyOn(console, 'warn')
const error = vi.spyOn(console, 'error')
const files = Object.entries(
  import.meta.glob<string>('./**/*.ts', { query: '?raw', import: 'default', eager: true }),
)
const misreads = () =>
  [...misread].map(([field, place]) => {
    const [name, marking] = field.split(' of ')
    // What `fieldsOf` reads is named elsewhere.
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
  kinds.has(marking) ? [] : `${file} asks for ${marking}, which no type is called`,
)
// A seed may be refused for what its type reads in vain.
const trial = await startTrial().catch(failure => {
  throw new Error([failure.message, ...misreads(), ...strangers].join('\n'), { cause: failure })
})
const admin = await trial.as('admin')

test('every seed finds the records that it names', () => {
  expect(warn.mock.calls.flat()).toEqual([])
})

test('every field refers to a type that is declared, or will be', () => {
  const known = new Set(['file', 'image', ...kinds.keys(), ...tiles.map(({ marking }) => marking)])
  const unknown = [...kinds.values()].flatMap(({ marking, refers, checks }) => {
    const fields = [...checks.record, ...Object.values(checks.lines).flat()]
    const targets = [...Object.values(refers ?? {}), ...fields.map(({ to }) => to ?? [])].flat()
    return targets.filter(target => !known.has(target)).map(target => `${marking} refers to ${target}`)
  })
  expect(unknown).toEqual([])
})

test('what types ask of others names a type', () => {
  expect(asked.length).toBeGreaterThan(100)
  expect(strangers).toEqual([])
})

test('every type that names an account says what it moves there', () => {
  const silent = [...kinds.values()].filter(
    ({ moves, references }) => !moves && references.some(({ to }) => to === 'firm_account'),
  )
  expect(
    silent.map(({ marking }) => marking),
    'Money without `moves` is in no ledger. What another record moves is `moves: () => []`',
  ).toEqual([])
})

test('every right that is asked for is in the menu, or stands above some that are', () => {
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

/** Makes one of the type's own calls, if it has it. */
async function call({ api, calls }: Kind, name: keyof CallNames, body?: object, id?: number): Promise<Data> {
  const path = calls?.[name] ?? name
  return path ? admin([api[0], path, id].filter(Boolean).join('/'), body) : { code: 200, msg: '', data: {} }
}

test.each(types)('$marking gives its settings, its list and its first record', async kind => {
  const { marking, search, rights } = kind
  expect(rights.see, 'The menu has no entry for this type, so it has to name its right').toBeDefined()
  const settings = await admin('/system/table_setting/get_set', { tab_type: 2, marking })
  const offered = settings.data.map(({ prop }: Data) => prop)
  expect(offered, 'A search field that the type lacks is declared in full').toEqual(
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
    expect(copied.msg, 'Forms send back all they were given').not.toMatch(/无效|有效|小数|选项|大于0/)
  }
  expect(error.mock.calls).toEqual([])
})

test('types read only what records have', () => {
  expect(misreads()).toEqual([])
})

test('nonsense in a record spoils neither it nor the list', { timeout: 60_000 }, async () => {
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
