import { type Call, type Data, type Declaration, defineType, only, pick, refuse, textarea } from './define'

interface Revision {
  marking: string
  name: string
  /** The field that refers to the revised record. */
  of: string
  /** The title of the revised record, the reason, and the state of the approval. */
  seeds: readonly (readonly [title: string, update_explain: string, approve_status: number])[]
}

/** The fields of a revision that are listed on the revised record. */
const shown = ['id', 'update_explain', 'approve_status', 'creator_name', 'createtime', 'btn']

const written = (value: unknown) =>
  JSON.stringify(value ?? '', (_, part) => (typeof part === 'number' ? String(part) : part))

/**
 * Lets users change approved records of a type by revisions: copies of the whole form with a reason and their own
 * approval. Returns the type, and a second one for its revisions.
 */
export function revisable(type: Declaration, { marking, name, of, seeds }: Revision): Declaration[] {
  const { form = [], api } = type
  const fields = form.map(({ name }) => name)
  const copy = (record: Data = {}) => only(record, fields)

  const revised = defineType({
    ...type,
    derived: {
      ...type.derived,
      update_list: ({ id }, call) =>
        call
          .all(marking, { [of]: id })
          .toReversed()
          .map(revision => only(revision, shown)),
    },
    buttons: {
      ...type.buttons,
      is_update: ({ approve_status }, call) =>
        approve_status === 99 && call.may(call.kinds.get(marking)?.rights.add),
    },
    filters: { ...type.filters, is_update: record => record.btn.is_update },
  })

  const original = (revision: Data, call: Call) => call.record(type.marking, revision[of])
  const isRevised = (revision: Data, name: string) =>
    written(revision[name]) !== written(revision.started_from[name])
  /** Until a revision is approved, fields that it doesn't change show the record's current value. */
  const follows = (name: string) => (revision: Data, call: Call) => {
    const isOpen = revision.approve_status !== 99 && !isRevised(revision, name)
    return isOpen ? call.find(type.marking, revision[of])?.[name] : revision[name]
  }
  const revision = defineType({
    marking,
    name,
    api: `${api}/update`,
    calls: { deletes: 'path' },
    approval: true,
    form: [
      ...form,
      pick(of, type.name, type.marking, { required: true }),
      textarea('update_explain', '修订原因', { required: true }),
    ],
    state: { started_from: {} },
    derived: {
      ...Object.fromEntries(fields.map(name => [name, follows(name)])),
      // Edits and decisions are refused if the revision or the revised record has changed: both versions count.
      version: (revision, call) => `${revision.version}.${call.find(type.marking, revision[of])?.version}`,
    },
    beforeSave: (values, call, before) => {
      const record = original(values, call)
      if (!record.btn.is_update) refuse('审批通过的记录才能修订')
      if (before && String(before[of]) !== String(record.id)) refuse('不能更换修订的记录')
      if (!before) call.needSeen(record)
      values.started_from = copy(record)
    },
    approved: (revision, call) => {
      const revised = only(
        revision,
        fields.filter(name => isRevised(revision, name)),
      )
      const changed = call.change(original(revision, call), revised)
      call.change(revision, copy(changed))
      call.without(changed, () => type.limits?.(original(revision, call), call))
    },
    seeds: seeds.map(([title, update_explain, approve_status]) => ({
      ...copy(type.seeds?.find(({ project_name }) => project_name === title)),
      [of]: title,
      update_explain,
      approve_status,
    })),
  })

  return [revised, revision]
}
