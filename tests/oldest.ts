import data, { type CompatStatement } from '@mdn/browser-compat-data' with { type: 'json' }
import type { BrowserContext } from 'playwright-core'

/** The oldest web view in the README. */
const oldest = 92

function isNewer(feature: object) {
  const { support } = ('__compat' in feature ? feature.__compat : feature) as CompatStatement
  const versions = [support?.webview_android ?? []].flat().map(entry => Number(entry.version_added))
  return versions.length > 0 && versions.every(version => version > oldest)
}

/** What the oldest web view lacks: `[interface, member]`, or `[interface, '__compat']` for a whole interface. */
const newer = Object.entries({ ...data.api, ...data.javascript.builtins }).flatMap(([owner, features]) =>
  Object.entries(features).flatMap(([name, feature]) => (isNewer(feature) ? [[owner, name] as const] : [])),
)

/** Removes all that from the pages of a newer Chromium. What the app needs of it, it has to bring itself. */
export const growOld = (context: BrowserContext) =>
  context.addInitScript(names => {
    const all = window as unknown as Record<string, { prototype?: object } | undefined>
    for (const [owner, name] of names) {
      const type = owner === 'Window' ? { prototype: window } : all[owner]
      if (name === '__compat') Reflect.deleteProperty(window, owner)
      else if (type) {
        const holder = type.prototype && name in type.prototype ? type.prototype : type
        Reflect.deleteProperty(holder, name.replace('_static', ''))
      }
    }
  }, newer)
