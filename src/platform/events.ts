/**
 * Global events for what a phone's shell may show over the pages, such as its own file picker. Nothing in this app
 * listens to them. Answers of a page to its opener go through `openPage` instead.
 */
interface SharedEvents {
  /** Warnings that the server sent with an answer. */
  warningVisible: { title: string; content: string }
  /** File pickers are out of sight, for example behind a sheet, or visible (again). */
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
