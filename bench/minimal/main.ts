import { createApp } from 'vue'
import { createRouter, createWebHashHistory, RouterView } from 'vue-router'
import SignInPage from './SignInPage.vue'

const router = createRouter({
  history: createWebHashHistory(),
  routes: [
    { path: '/', component: SignInPage },
    { path: '/register', component: () => import('./RegisterPage.vue') },
  ],
})
createApp(RouterView).use(router).mount('#app')
