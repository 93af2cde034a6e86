import { createPinia } from 'pinia'
import { createApp } from 'vue'
import App from './App.vue'
import { fetchNext } from './findPage'
import { registerComponents } from './globalComponents'
import { launch } from './launch'
import { keepStorage, watchBackKey } from './platform/phone'
import './style.css'

async function start() {
  await keepStorage().catch(console.error)
  launch()
  const app = createApp(App).use(createPinia())
  registerComponents(app)
  app.mount('#app')
  void watchBackKey()

  const whenIdle = window.requestIdleCallback ?? ((action: () => void) => setTimeout(action, 500))
  whenIdle(fetchNext)
}
void start()
