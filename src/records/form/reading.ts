import { reasonOf } from '@/api'
import { userKnows } from '@/forms/saving'
import { toast } from '@/platform/messages'

type Read = () => Promise<unknown>

/**
 * Keeps track of what a form reads from the server after a choice. Until that has come, the form holds what belongs to
 * an earlier choice, or nothing, and must not be sent.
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
        // Only without an answer it makes sense to try again; the code of a refusal can be 0.
        if (failure?.code !== undefined) end()
        return false
      },
    )
    const reading = { read, done }
    open.set(name, reading)
    return done
  }

  /**
   * Before a save: waits for what is still read, and tries again what got no answer. If there was any, the save ends,
   * so that the user sees it before he sends it.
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
