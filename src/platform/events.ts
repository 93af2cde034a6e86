/** Events that everybody may hear. What one page tells its opener goes through `openPage` instead. */
interface SharedEvents {
  /** Warnings that the server sent with an answer. */
  warningVisible: { title: string; content: string }
  /** Something opens over a page that may hold a file picker, or has closed again. */
  '$upload-hide': object
  '$upload-show': object
}
type Hear<Name extends keyof SharedEvents> = (payload: SharedEvents[Name]) => void

const listeners = new Map<keyof SharedEvents, Set<Hear<never>>>()

export function raise<Name extends keyof SharedEvents>(name: Name, payload: SharedEvents[Name]) {
  for (const hear of listeners.get(name) ?? []) (hear as Hear<Name>)(payload)
}

/** Returns the function that ends the listening. */
export function listen<Name extends keyof SharedEvents>(name: Name, hear: Hear<Name>) {
  const heard = listeners.get(name) ?? new Set()
  listeners.set(name, heard.add(hear as Hear<never>))
  return () => void heard.delete(hear as Hear<never>)
}
