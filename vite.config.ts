import { fileURLToPath } from 'node:url'
import { VantResolver } from '@vant/auto-import-resolver'
import vue from '@vitejs/plugin-vue'
import components from 'unplugin-vue-components/vite'
import { defineConfig } from 'vitest/config'
import { businessServer } from './server/plugin'

export default defineConfig({
  base: './',
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  plugins: [vue(), components({ dirs: [], dts: false, resolvers: [VantResolver()] }), businessServer()],
  server: { port: Number(process.env.PORT) || 5173, host: true },
  preview: { port: Number(process.env.PORT) || 5173, host: true },
  test: { environment: 'happy-dom', include: ['src/**/*.test.ts', 'server/**/*.test.ts'] },
})
