import { expect, test } from 'vitest'
import { families } from '@/routes/allDeclared'
import { kinds } from './kinds'

/** What forms only show, or send to be counted with what the server knows. */
const shown = new Set([
  'username',
  'project_name',
  'payer_unit_name',
  'margin_type',
  'money',
  'bid_open_time',
])

test('the server keeps all that the app’s own forms send', () => {
  const checked = families.flatMap(({ api, marking = '', form }) => {
    const kind = kinds.get(marking)
    return form?.fields && kind?.api.includes(api) ? [{ kind, fields: form.fields }] : []
  })
  expect(checked.length).toBeGreaterThan(15)
  const lost = checked.flatMap(({ kind, fields }) =>
    Object.keys(fields)
      .filter(name => !kind.accepts.has(name) && !shown.has(name) && !(name in (kind.derived ?? {})))
      .map(name => `${kind.marking}: ${name}`),
  )
  expect(lost, 'The server’s type has to declare these fields').toEqual([])
})
