import type { DeclaredDictionary } from '@/records/defineDictionary'
import type { DeclaredEntries } from '@/records/defineEntries'
import type { DeclaredPickers } from '@/records/definePicker'
import type { Declared, RecordFamily } from '@/records/defineRecord'
import type { DeclaredReport } from '@/records/defineReport'

/* All declarations below this folder, for the tests that check every one of them. */

const files = import.meta.glob<Record<string, Declared>>(['./*/pages/**/*.ts', '!./**/*.{test,trial}.ts'], {
  eager: true,
})

export const declared = Object.entries(files).flatMap(([file, exported]) =>
  Object.values(exported)
    .filter(entry => typeof entry?.page === 'function')
    .map(entry => ({ folder: file.slice(2, -3), entry })),
)
export const families = declared.flatMap(({ folder, entry }) =>
  'family' in entry ? [{ folder, ...(entry as RecordFamily).family }] : [],
)
export const reports = declared.flatMap(({ entry }) =>
  'report' in entry ? (entry as DeclaredReport).report : [],
)
export const dictionaries = declared.flatMap(({ entry }) =>
  'dictionary' in entry ? (entry as DeclaredDictionary).dictionary : [],
)
export const entries = declared.flatMap(({ entry }) =>
  'entries' in entry ? Object.values((entry as DeclaredEntries).entries) : [],
)
export const loadPickers = () =>
  Promise.all(
    declared.flatMap(({ folder, entry }) =>
      Object.entries('pickers' in entry ? (entry as DeclaredPickers).pickers : {}).map(
        async ([name, picker]) => ({
          route: `${folder}/${name}`,
          ...(typeof picker === 'function' ? await picker() : picker),
        }),
      ),
    ),
  )
