import type { AnyOwnFields, Fields } from '@/records/fields'
import type { Filed, Id } from '@/records/record'
import type { RecordType } from '@/records/recordTypePages'
import { loadFields, ownFields } from '@/records/shown/pageFields'
import { bidOpenTypeOptions, tenderPropertyOptions } from '@/utils/labels'

/** The fields of a tender that are copied into its enrolment and later records. */
export interface Tender extends Filed {
  project_name: string
  project_type: Id
  bidding_type: Id
  bid_open_type: Id
  property: Id
  owner_unit: Id
  joint_unit: Id
  location: string
  principal: Id
}

export const tenderFields = {
  project_type: { from: 'project_type' },
  bidding_type: { from: 'bidding_type' },
  bid_open_type: { options: bidOpenTypeOptions },
  property: { options: tenderPropertyOptions },
  owner_unit: { from: 'owner' },
  joint_unit: { from: 'joint_unit' },
  location: { kind: 'location' },
} as const satisfies Fields<Tender>

/** Only joint bids have a partner. */
export const tenderRules = ({ property }: { property?: Id }) =>
  ({ joint_unit: String(property) === '1' ? undefined : 'absent' }) as const

/** The server's fields of a record type. If `other` is among them but `name` isn't, inserts `name` at `place`. */
export const fieldsWith =
  (
    marking: RecordType,
    place: number,
    [name, title]: readonly [name: string, title: string],
    other: string,
  ) =>
  async () => {
    const found = await loadFields(marking)
    const has = (name: string) => found.some(field => field.name === name)
    const added: AnyOwnFields = { [name]: { title } }
    if (has(other) && !has(name)) found.splice(place, 0, ...ownFields(added))
    return found
  }
/** Makes sure that there is a field for the partner of a joint bid. */
export const withPartner = (marking: RecordType) =>
  fieldsWith(marking, 7, ['joint_unit', '联营单位'], 'property')
