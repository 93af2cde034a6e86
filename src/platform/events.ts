/**
 * Events that everybody may hear. What one page tells its opener goes through `openPage` instead. Nothing in this app
 * listens: they are offered to what a phone's shell may show over the pages, such as a file picker of its own.
 */
interface SharedEvents {
  /** Warnings that the server sent with an answer. */
  warningVisible: { title: string; content: string }
  /** Something opens over a page that may hold a file picker, or has closed again. */
  '$upload-hide': object
  '$upload-show': object
}
type Hear<Name extends keyof SharedEvents> = (payload: SharedEvents[Name]) => void

const listeners: { readonly [Name in keyof SharedEvents]: Set<Hear<Name>> } = {
  warningVisible: new Set(),
  '$upload-hide': new Set(),
  '$upload-show': new Set(),
}

export function raise<Name extends keyof SharedEvents>(name: Name, payload: SharedEvents[Name]) {
  for (const hear of listeners[name]) hear(payload)
}

export const listen = <Name extends keyof SharedEvents>(name: Name, hear: Hear<Name>) =>
  void listeners[name].add(hear)
