import { h } from 'vue'
import { defineRecord, type RecordFamily } from '@/records/defineRecord'
import type { AnyFields } from '@/records/fields'
import type { Filed, Id } from '@/records/record'
import type { RecordType } from '@/records/recordTypePages'
import { loadFields, ownFields } from '@/records/shown/pageFields'
import { contractBadge } from '@/records/states'
import type { Route } from '@/utils/pageTable'

interface Revision extends Filed {
  project_name: string
  project_id: Id
  tender_id: Id
  update_explain: string
}

interface Wording {
  marking: RecordType
  /** The title of the approval settings. */
  approval: string
  right: string
  form: Route
  /** The field with the id of the revised record. */
  of: 'project_id' | 'tender_id'
  fields: AnyFields
  /** The record type whose approval decides whether a revision is submitted or just saved. */
  approvalOf?: RecordType
  /** Show the delete button even if the server doesn't allow it explicitly. */
  deletes?: 'any'
}

/** Declares revisions of an approved record: the whole changed form and a reason. They take effect once approved. */
export function defineRevision(
  { family: { marking: original, api } }: RecordFamily,
  { marking, approval, right, form, of, fields, approvalOf = marking, deletes }: Wording,
): RecordFamily {
  const revision = defineRecord<Revision>({
    marking,
    name: '修订',
    api: `${api}/update`,
    calls: { deletes: 'path' },
    right,
    titles: { detail: '修订查看', approval },

    given: query => ({ body: { [of]: query[of] }, back: Number(query.navNum) || 1 }),

    fields,

    card: {
      title: 'project_name',
      badge: contractBadge,
      rows: [{ 修订人: 'creator_name', 修订时间: 'createtime' }, { 修订原因: 'update_explain' }],
    },
    list: { readOnly: true, ...(deletes && { deletes }) },

    form: {
      fields: async () => {
        const fields = await loadFields(original)
        // Some original forms have a special input for the name. It is missing here, so the name is read-only.
        const name = fields.find(({ name, props }) => name === 'project_name' && props.isSlot)
        if (name) Object.assign(name, { _fc_drag_tag: 'input', props: { valuedisabled: true } })
        return [
          ...fields,
          ...ownFields({ update_explain: { title: '修订原因', kind: 'textarea', required: true } }),
        ]
      },
      // A new revision starts with the values of the original record.
      starts: { api, by: of },
      approvalOf,
    },

    detail: {
      edits: false,
      buttons: [
        {
          text: '编辑',
          plain: true,
          right: `${right}/form`,
          when: ({ btn }) => Boolean(btn?.is_edit),
          opens: form,
          query: revision => ({ id: revision.id, [of]: revision[of] }),
        },
      ],
    },
  })

  return {
    ...revision,
    async page(name, folder) {
      if (name !== 'index') return revision.page(name, folder)
      const { default: View } = await import('./revisions/RevisionList.vue')
      return () => h(View, { family: revision.family, folder, api })
    },
  }
}
