import type { Part } from './keepParts'

/** A part that is still there, and those behind it. */
interface Untouched {
  part: Part
  /** Its first block now. */
  at: number
  next: Untouched | undefined
  /** How many blocks all of them have. Those that stand where they did count a little more. */
  size: number
}
const sizeOf = (found: Untouched | undefined) => found?.size ?? 0

/** The parts that are still there: of those that keep their order, the most. */
export function findUntouched(parts: readonly Part[], blocks: readonly string[]) {
  const before = parts.flatMap(part => part.blocks).length
  /** Where a part began, counted from the end. */
  let start = 0
  /** What is found from each block on. */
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
