import { runnerImport } from 'vite'

process.env.NODE_ENV = 'production'
await runnerImport('./bench/run.ts')
