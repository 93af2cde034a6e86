import type { Answer, Calls, Declaration, Kind, Reference, Rights } from './declarations'
import type { Field, Target } from './fields'
import { menu } from './menu'

type Declared = Declaration | Calls

/** The exports of the files in types/: each is a record type, calls, or a list of these. */
const declared = Object.values(
  import.meta.glob<Declared | readonly Declared[]>(['./types/**/*.ts', '!./types/**/*.{test,trial}.ts'], {
    eager: true,
    import: 'default',
  }),
).flat()

export const declaredCalls = declared.flatMap(entry =>
  'marking' in entry ? [] : (Object.entries(entry.calls) as [path: string, Answer][]),
)

export const tiles = menu.flatMap(group =>
  group.modules.flatMap(module => module.tiles.map(tile => ({ ...tile, group }))),
)

/** The references that every record has. */
const always = {
  creator: 'admin_user',
  firm_id: 'firm',
  department_id: 'department',
  attachment_id: 'file',
}

const types = declared.flatMap(entry => ('marking' in entry ? [entry] : []))
export const kinds: ReadonlyMap<string, Kind> = new Map(types.map(type => [type.marking, complete(type)]))

function complete(type: Declaration): Kind {
  const { marking, form = [], further = [], search = [], approval = [], api = [] } = type
  const own = search.flatMap(field => (typeof field === 'string' ? [] : [field]))
  const choosing = types.filter(other => chosen(other).includes(marking)).map(rightsOf)
  const title = type.title ?? form.find(({ kind, added }) => kind === 'input' && !added)?.name ?? 'title'
  const fields = new Map([...own, ...further, ...form].map(field => [field.name, field]))
  const referring = references(
    type,
    Object.entries({ ...always, ...type.refers, ...targets(further), ...targets(form) }),
  )
  return {
    ...type,
    api: [api].flat(),
    title,
    route: tiles.find(tile => tile.marking === marking)?.route ?? '',
    approvers: approval === true ? ['manager', 'director'] : approval,
    rights: rightsOf(type),
    choosers: [...choosing.flatMap(({ see, add }) => [see ?? [], add ?? []].flat()), ...(type.readers ?? [])],
    fields,
    accepts: accepted(type, title, [...fields.keys()], referring),
    checks: { record: [...form, ...further], lines: type.lines ?? {} },
    references: referring,
    lines: Object.fromEntries(
      Object.entries(type.lines ?? {}).map(([name, fields]) => [
        name,
        references(type, Object.entries(targets(fields))),
      ]),
    ),
    blank: { ...Object.fromEntries(form.map(field => [field.name, field.value ?? ''])), ...type.state },
  }
}

/** The fields that forms may write. Forms also send back what the server has computed, which is ignored. */
function accepted(
  { form = [], further = [], refers = {}, lines = {}, tree, state = {}, derived = {} }: Declaration,
  title: string,
  fields: readonly string[],
  references: readonly Reference[],
) {
  const accepts = new Set([
    ...[...form, ...further].map(({ name }) => name),
    ...[...Object.keys(refers), ...Object.keys(lines), title, 'attachment_id'],
    ...(tree ? ['pid'] : []),
  ])
  const computed = Object.keys(derived).filter(name => !fields.includes(name) && !(name in lines))
  const own = [...computed, ...Object.keys(state), ...references.map(({ name }) => name)]
  for (const name of own) accepts.delete(name)
  return accepts
}

function targets(fields: readonly Field[]) {
  return Object.fromEntries(fields.flatMap(({ name, to }) => (to ? [[name, to]] : [])))
}
/** The types that the forms of this type refer to. */
function chosen({ refers, form = [], further = [], lines = {} }: Declaration) {
  const fields = [...form, ...further, ...Object.values(lines).flat()]
  return Object.values<Target>({ ...refers, ...targets(fields) }).flat()
}
/** The references of these fields: a field that may refer to several types has one for each. */
function references({ names, form }: Declaration, targets: [field: string, to: Target][]): Reference[] {
  const known = ['file', 'image', ...types.map(type => type.marking)]
  /** For fields that a company has added, answers contain no names, only lists of files. */
  const isNameless = (field: string) =>
    form?.some(({ name, added, kind }) => added && name === field && !kind.startsWith('Custom'))
  return targets.flatMap(([field, to]) =>
    [to]
      .flat()
      .filter(marking => known.includes(marking))
      .map(marking => ({
        field,
        to: marking,
        name: names?.[field] ?? (isNameless(field) ? '' : nameKey(field, marking)),
      })),
  )
}
function nameKey(field: string, to: string) {
  if (to === 'image') return `${field}_url`
  return field.replace(/_id$/, '') + (to === 'file' ? '_list' : '_name')
}

function rightsOf({ marking, right }: Declaration): Rights {
  if (right === '') return { see: '', add: '', edit: '', del: 'allDel' }
  if (typeof right === 'string')
    return { see: right, add: `${right}/add`, edit: `${right}/edit`, del: 'allDel' }
  const tile = tiles.find(tile => tile.marking === marking)
  const button = (...actions: string[]) =>
    actions.flatMap(action => tile?.buttons.find(button => button.endsWith(`/${action}`)) ?? [])[0]
  return {
    see: tile?.right,
    add: button('add', 'form', 'edit'),
    edit: button('edit', 'form', 'add'),
    del: 'allDel',
    ...right,
  }
}
