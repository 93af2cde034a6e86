import { reasonOf } from '@/api'
import { userKnows } from '@/forms/saving'
import { toast } from '@/platform/messages'

type Read = () => Promise<unknown>

/**
 * Tracks the requests that a form makes after a choice. Until they are answered, the dependent fields are empty or
 * belong to an earlier choice, and the form must not be saved.
 */
export function startReading() {
  const open = new Map<string, { read: Read; done: Promise<boolean> }>()

  function start(name: string, read: Read) {
    const end = () => open.get(name) === reading && open.delete(name)
    const done = read().then(
      () => {
        end()
        return true
      },
      failure => {
        toast(reasonOf(failure))
        // Retry only if there was no answer. A refusal has a code, which can be 0.
        if (failure?.code !== undefined) end()
        return false
      },
    )
    const reading = { read, done }
    open.set(name, reading)
    return done
  }

  /**
   * Call this before a save. It waits for open requests, and repeats those without an answer. If there were any, it
   * throws to end the save, so that the user first sees the new values.
   */
  async function finish() {
    if (!open.size) return
    const all = [...open].map(
      async ([name, { read, done }]) => (await done) || (open.has(name) && start(name, read)),
    )
    throw (await Promise.all(all)).every(Boolean) ? { msg: '相关内容刚刚更新，请核对后再提交' } : userKnows
  }

  return { start, finish }
}
