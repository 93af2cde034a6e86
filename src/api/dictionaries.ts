import { recordApi } from './records'

/** The dictionaries whose path is not their name. */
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

/** Dictionaries are shown whole, never page by page. */
export const wholeDictionary = { page: 1, page_size: 9999 }
const subjects = { status: '', firm_id: 0 }

/**
 * The entries that are in use, as a flat list. Subjects come as a tree, with those out of use, too: earlier payments
 * are still found by them.
 */
export async function listDictionary(name: string): Promise<DictionaryEntry[]> {
  const path = dictionaryPath(name)
  const wanted = path.includes('subject') ? subjects : { status: 1 }
  const { data } = await recordApi<DictionaryEntry>(path).list({
    ...wholeDictionary,
    structure: 0,
    ...wanted,
  })
  return data.list
}
