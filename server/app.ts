import type { IncomingMessage, ServerResponse } from 'node:http'

export interface Options {
  /** The folder that holds the server's file. */
  dataDir: string
  /** The password of new accounts. */
  defaultPassword: string
}

export function createApp(_options: Options) {
  return (_request: IncomingMessage, _response: ServerResponse, next: () => void) => next()
}
