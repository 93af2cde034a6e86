import { type Component, defineAsyncComponent } from 'vue'
import { loadCode } from './loadCode'
import { toast } from './messages'
import { restart } from './restart'

/** A component whose code is loaded when it is first rendered. Without a network, it retries every 2 s. */
export const latePart = <T extends Component>(loader: () => Promise<{ default: T }>) =>
  defineAsyncComponent<T>({
    loader: async () => (await loadCode(loader)).default,
    onError(error, retry, _, attempts) {
      console.error(error)
      if (attempts === 1) toast('打开失败，请检查网络')
      if (attempts === 3) void restart()
      setTimeout(retry, 2000)
    },
  })
