import { fileURLToPath } from 'node:url'
import { VantResolver } from '@vant/auto-import-resolver'
import vue from '@vitejs/plugin-vue'
import components from 'unplugin-vue-components/vite'
import { defineConfig } from 'vitest/config'
import { codeSplitting, compileEarly, retryImports, stylesInCode } from './build/chunks.ts'
import { firstView } from './build/firstView.ts'
import { iconFont } from './build/iconFont.ts'
import { welcome } from './build/welcome.ts'
import { businessServer } from './server/plugin.ts'

const port = Number(process.env.PORT) || 5173

export default defineConfig({
  base: './',
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  define: { __VUE_OPTIONS_API__: false },
  plugins: [
    vue(),
    components({ dirs: [], dts: false, resolvers: [VantResolver()] }),
    iconFont(),
    firstView(),
    businessServer(),
    welcome(),
    stylesInCode(),
    retryImports(),
    compileEarly(),
  ],
  build: {
    // The oldest web views that the README names.
    target: ['chrome92', 'ios16.4'],
    // The chart library is that large. It loads after the page.
    chunkSizeWarningLimit: 700,
    rolldownOptions: {
      output: { codeSplitting },
      // defineRecord imports RecordList.vue and others dynamically, hand-written pages statically. Both are intended.
      checks: { ineffectiveDynamicImport: false },
    },
  },
  server: { port, host: true },
  preview: { port, host: true },
  test: {
    reporters: ['default', './tests/count.ts'],
    silent: 'passed-only',
    hookTimeout: 60_000,
    projects: [
      {
        extends: true,
        test: {
          name: 'unit',
          // Enough for a busy machine. Tests that go through all pages or types set a higher limit.
          testTimeout: 60_000,
          environment: 'happy-dom',
          include: ['src/**/*.test.ts', 'server/**/*.test.ts'],
          setupFiles: 'tests/settle.ts',
          server: { deps: { inline: ['vant'] } },
        },
      },
      {
        extends: true,
        test: {
          name: 'flows',
          include: ['tests/**/*.test.ts'],
          globalSetup: 'tests/setup.ts',
          // For a whole flow. Each step has its own limit.
          testTimeout: 300_000,
          expect: { poll: { timeout: 30_000 } },
        },
      },
    ],
  },
})
