import { reasonOf } from '@/api'
import { userKnows } from '@/forms/saving'
import { toast } from '@/platform/messages'

type Read = () => Promise<unknown>

/**
 * What a form reads when something is chosen in it. Until all has come, the form would send what belongs to an earlier
 * choice, or say that there is nothing.
 */
export function startReading() {
  const open = new Map<string, { read: Read; came: Promise<boolean> }>()

  function start(name: string, read: Read) {
    const end = () => open.get(name) === reading && open.delete(name)
    const came = read().then(
      () => {
        end()
        return true
      },
      failure => {
        toast(reasonOf(failure))
        // A refusal would stay one.
        if (failure?.code) end()
        return false
      },
    )
    const reading = { read, came }
    open.set(name, reading)
    return came
  }

  /** Before a save: waits for the rest, and tries again what got no answer. The user looks at it before he sends it. */
  async function finish() {
    if (!open.size) return
    const all = [...open].map(
      async ([name, { read, came }]) => (await came) || (open.has(name) && start(name, read)),
    )
    throw (await Promise.all(all)).every(Boolean) ? { msg: '相关内容刚刚更新，请核对后再提交' } : userKnows
  }

  return { start, finish }
}
