import { crc32, deflateSync } from 'node:zlib'

type Color = [red: number, green: number, blue: number, alpha: number]

/** Encodes a PNG with at most 256 colours, which makes no visible difference for flat drawings. */
export function png(premultiplied: Uint8Array, width: number, height: number) {
  const colors = countColors(premultiplied)
  const palette = colors.slice(0, 256).sort((a, b) => a.color[3] - b.color[3])
  const places = new Map(colors.map(({ key, color }) => [key, nearest(palette, color)]))

  const rows = Buffer.alloc((width + 1) * height)
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++)
      rows[y * (width + 1) + 1 + x] = places.get(keyAt(premultiplied, y * width + x)) ?? 0

  const transparent = palette.map(({ color }) => color[3]).filter(alpha => alpha < 255)
  const header = Buffer.alloc(13)
  header.writeUInt32BE(width, 0)
  header.writeUInt32BE(height, 4)
  header.set([8, 3], 8)
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    chunk('IHDR', header),
    chunk('PLTE', Buffer.from(palette.flatMap(({ color }) => color.slice(0, 3)))),
    ...(transparent.length ? [chunk('tRNS', Buffer.from(transparent))] : []),
    chunk('IDAT', deflateSync(rows, { level: 9 })),
    chunk('IEND', Buffer.alloc(0)),
  ])
}

const keyAt = (pixels: Uint8Array, place: number) =>
  new DataView(pixels.buffer, pixels.byteOffset).getUint32(place * 4)

/** The colours of a picture, the most frequent first. */
function countColors(pixels: Uint8Array) {
  const counts = new Map<number, number>()
  for (let place = 0; place < pixels.length / 4; place++) {
    const key = keyAt(pixels, place)
    counts.set(key, (counts.get(key) ?? 0) + 1)
  }
  return [...counts].sort((a, b) => b[1] - a[1]).map(([key]) => ({ key, color: plain(key) }))
}

function plain(premultiplied: number): Color {
  const alpha = premultiplied & 255
  const part = (shift: number) => alpha && Math.round((((premultiplied >>> shift) & 255) * 255) / alpha)
  return [part(24), part(16), part(8), alpha]
}

function nearest(palette: { color: Color }[], wanted: Color) {
  let best = 0
  let least = Number.POSITIVE_INFINITY
  palette.forEach(({ color }, place) => {
    const distance = color.reduce((sum, part, i) => sum + (part - (wanted[i] ?? 0)) ** 2, 0)
    if (distance < least) [best, least] = [place, distance]
  })
  return best
}

function chunk(type: string, data: Buffer) {
  const content = Buffer.concat([Buffer.from(type), data])
  const frame = Buffer.alloc(8)
  frame.writeUInt32BE(data.length, 0)
  frame.writeUInt32BE(crc32(content), 4)
  return Buffer.concat([frame.subarray(0, 4), content, frame.subarray(4)])
}
