import { createPinia } from 'pinia'
import { createApp } from 'vue'
import App from './App.vue'
import { tellError } from './api/tellError'
import { fetchNext } from './fetchPage'
import { registerComponents } from './globalComponents'
import { launch } from './launch'
import { keepStorage, watchBackKey } from './platform/phone'
import './platform/iphone'
import './platform/oldPhones'
import './platform/taps'
import './style.css'

async function start() {
  await keepStorage().catch(console.error)
  launch()
  const app = createApp(App).use(createPinia())
  registerComponents(app)
  app.config.errorHandler = tellError
  app.mount('#app')
  void watchBackKey()

  const whenIdle = window.requestIdleCallback ?? ((action: () => void) => setTimeout(action, 500))
  whenIdle(fetchNext)
}
void start()
