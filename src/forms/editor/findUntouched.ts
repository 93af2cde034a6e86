import type { Part } from './keepParts'

/** An unchanged part, and those after it. */
interface Untouched {
  part: Part
  /** The current index of its first block. */
  at: number
  next: Untouched | undefined
  /** How many blocks all of them have. Parts that are still in their old place count a little more. */
  size: number
}
const sizeOf = (found: Untouched | undefined) => found?.size ?? 0

/** Finds the unchanged parts, as a diff does: those in the same order as before that cover the most blocks. */
export function findUntouched(parts: readonly Part[], blocks: readonly string[]) {
  const before = parts.flatMap(part => part.blocks).length
  /** Where a part began in the original text, in blocks from the end. */
  let start = 0
  /** The best result from each block to the end. */
  let found: (Untouched | undefined)[] = []
  for (const part of [...parts].reverse()) {
    const { length } = part.blocks
    const behind = found
    found = []
    start += length
    for (let at = blocks.length - 1; at >= 0; at--) {
      const next = behind[at + length]
      const isInPlace = blocks.length - at === start || at === before - start
      const size = length + sizeOf(next) + (isInPlace ? 1e-6 : 0)
      const other = sizeOf(behind[at]) > sizeOf(found[at + 1]) ? behind[at] : found[at + 1]
      const isHere = length && size >= sizeOf(other) && part.blocks.every((own, i) => own === blocks[at + i])
      found[at] = isHere ? { part, at, next, size } : other
    }
  }
  return found[0]
}
