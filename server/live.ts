import { readFileSync } from 'node:fs'
import type { ServerResponse } from 'node:http'
import { join } from 'node:path'
import { openSession, sessionOf } from './accounts'
import type { Database } from './database'
import type { Answers } from './declarations'
import { type Data, refuse } from './values'

/* The live stream of the cameras on site: the same few seconds over and over. */

const picture = readFileSync(join(import.meta.dirname, 'live.mpg'))
const seconds = 4

export const liveCalls: Answers = {
  '/wisdom/site/monitoring/live': call => {
    const camera = call.ask('project_monitoring', 'look', {}, String(call.body.id)) as Data
    if (Number(camera.status) !== 1) refuse('该监控已禁用')
    // The token is part of the address, because players don't send the `Token` header.
    const access_token = openSession(call.database, call.session.user, 'live')
    const url = `${call.origin}/live/${access_token}/index.m3u8`
    return { access_token, device_serial: camera.device_serial, data: { url } }
  },
}

/** The last five parts of the stream. Each is marked as a discontinuity, because its timestamps start over. */
function playlist() {
  const next = Math.floor(Date.now() / 1000 / seconds)
  const parts = [5, 4, 3, 2, 1].map(ago => next - ago)
  return [
    '#EXTM3U',
    '#EXT-X-VERSION:3',
    `#EXT-X-TARGETDURATION:${seconds}`,
    `#EXT-X-MEDIA-SEQUENCE:${parts[0]}`,
    `#EXT-X-DISCONTINUITY-SEQUENCE:${parts[0]}`,
    ...parts.flatMap(part => ['#EXT-X-DISCONTINUITY', `#EXTINF:${seconds},`, `${part}.mpg`]),
    '',
  ].join('\n')
}

export function sendStream(database: Database, token: unknown, part: string, response: ServerResponse) {
  if (!sessionOf(database, token, 'live')) return response.writeHead(403).end()
  const isList = part === 'index.m3u8'
  response
    .writeHead(200, {
      'Content-Type': isList ? 'application/vnd.apple.mpegurl' : 'video/mp2t',
      'Cache-Control': 'no-store',
    })
    .end(isList ? playlist() : picture)
}
