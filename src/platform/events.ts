/**
 * Events for a phone's shell that shows its own controls over the pages, such as a file picker. Nothing in this app
 * listens to them. A page answers its opener with `answer` of usePage() instead.
 */
interface SharedEvents {
  /** Warnings that the server sent with an answer. */
  warningVisible: { title: string; content: string }
  /** The file pickers on the page are covered, for example by a sheet. */
  '$upload-hide': object
  /** They are visible, for example after the sheet has closed. */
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
