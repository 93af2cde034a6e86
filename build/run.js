import { runnerImport } from 'vite'

// Runs a TypeScript file. The oldest Node.js that the README allows can't do that by itself.
process.env.NODE_ENV = 'production'
await runnerImport(process.argv[2])
