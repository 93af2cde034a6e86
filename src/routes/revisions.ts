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
  /** Of the approval settings. */
  approval: string
  right: string
  form: Route
  /** The field that says what is revised. */
  of: 'project_id' | 'tender_id'
  fields: AnyFields
  /** The record type whose approval decides whether a revision is submitted or just saved. */
  approvalOf?: RecordType
  /** Offers to delete also those that the server doesn't mark so. */
  deletes?: 'any'
}

/** Changes of approved records: the whole form as it shall be, and why. Each is approved before it takes effect. */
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
        // A name that the page of the original enters stays as it is.
        const name = fields.find(({ name, props }) => name === 'project_name' && props.isSlot)
        if (name) Object.assign(name, { _fc_drag_tag: 'input', props: { valuedisabled: true } })
        return [
          ...fields,
          ...ownFields({ update_explain: { title: '修订原因', kind: 'textarea', required: true } }),
        ]
      },
      // A new revision starts as what it revises.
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
