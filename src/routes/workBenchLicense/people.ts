import type { Id } from '@/records/record'

/** A person with those certificates that match the search. */
export interface Person {
  id: Id
  admin_id: Id
  username: string
  id_number: string
  cert_list: HeldCertificate[]
}
export interface HeldCertificate {
  id: Id
  type_name: string
  approve_status: number
  creator?: Id
  version?: Id
  btn?: { is_del?: boolean | number }
  specialty: HeldSpecialty[]
}
interface HeldSpecialty {
  specialty: string
  status: number
  end_time: string
}

/** A certificate that matches the search, with its holder. */
export interface Match {
  id: Id
  admin_id: Id
  username: string
  id_number: string
  type_name: string
  cert_status: number
  /** The status of the holder. 1: available, 2: in use. */
  admin_status: number
  use_status: number
  specialty: HeldSpecialty[]
}
