import { recordApi, wholeList } from './records'

/** The dictionaries whose path differs from their name. */
const paths: Readonly<Record<string, string>> = {
  funds_type: 'pro_exp_subject_type',
  workcraft_type: 'worker_craft_type',
  other_inc_subject: 'other_inc_subject_type',
  other_exp_subject: 'other_exp_subject_type',
  pro_inc_subject: 'pro_inc_subject_type',
}
export const dictionaryPath = (name: string) => `/basics/${paths[name] ?? name}`

export interface DictionaryEntry {
  id: number | string
  name: string
  children?: DictionaryEntry[]
}

/**
 * Fetches the entries, flat or as a tree. An empty status includes disabled ones, for searches: older records still
 * have them.
 */
export async function listDictionary(name: string, status: 1 | '' = 1): Promise<DictionaryEntry[]> {
  const path = dictionaryPath(name)
  const everyFirm = path.includes('subject') && { firm_id: 0 }
  const asked = { ...wholeList, structure: 0, status, ...everyFirm }
  return (await recordApi<DictionaryEntry>(path).list(asked)).list
}
