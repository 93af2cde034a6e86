import { type Call, type Data, defineType, only, pick, type RecordType, refuse, textarea } from './define'

interface Revision {
  marking: string
  name: string
  /** The field that says what is revised. */
  of: string
  /** What was revised, why, and how far that came. */
  seeds: readonly (readonly [title: string, update_explain: string, approve_status: number])[]
}

/** What a record tells of its revisions. */
const shown = ['id', 'update_explain', 'approve_status', 'creator_name', 'createtime', 'btn']

/**
 * A type whose approved records change through revisions: copies of the whole form, with a reason and an approval of
 * their own.
 */
export function revisable(type: RecordType, { marking, name, of, seeds }: Revision): RecordType[] {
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
    buttons: { ...type.buttons, is_update: ({ approve_status }) => approve_status === 99 },
    filters: { ...type.filters, is_update: record => record.btn.is_update },
  })

  const original = (revision: Data, call: Call) => call.record(type.marking, revision[of])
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
    beforeSave: (values, call, before) => {
      const record = original(values, call)
      if (!record.btn.is_update) refuse('审批通过的记录才能修订')
      if (before && String(before[of]) !== String(record.id)) refuse('不能更换修订的记录')
      if (!before) values.started_from = copy(record)
    },
    // What the revision has left alone may have changed meanwhile.
    approved: (revision, call) => {
      const changes = Object.entries(copy(revision)).filter(
        ([name, value]) => String(value ?? '') !== String(revision.started_from[name] ?? ''),
      )
      call.change(original(revision, call), Object.fromEntries(changes))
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
