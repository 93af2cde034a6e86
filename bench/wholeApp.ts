import { existsSync } from 'node:fs'
import { cp, mkdir, symlink, writeFile } from 'node:fs/promises'
import { dirname, join, resolve } from 'node:path'
import { build, type Rolldown } from 'vite'
import { pageTable } from '../src/utils/pageTable'

const parts = [
  'src',
  'server',
  'build',
  'public',
  'index.html',
  'vite.config.ts',
  'tsconfig.json',
  'package.json',
  '.env',
]

/** Builds the app with all its pages in a folder of its own. Pages that nobody has written yet get a simple one. */
export async function buildWholeApp(folder: string) {
  for (const part of parts) await cp(part, join(folder, part), { recursive: true })
  await symlink(resolve('node_modules'), join(folder, 'node_modules'))
  let missing = 0
  for (const [route, title] of Object.entries(pageTable)) {
    const page = join(folder, 'src/routes', route)
    if (existsSync(`${page}.vue`) || existsSync(`${dirname(page)}.ts`)) continue
    await mkdir(dirname(page), { recursive: true })
    await writeFile(`${page}.vue`, simplePage(title))
    missing++
  }
  const { output } = (await build({ root: folder, logLevel: 'error' })) as Rolldown.RolldownOutput
  return { dist: join(folder, 'dist'), missing, strangers: strangers(output) }
}

const simplePage = (title: string) => `<script setup lang="ts">
import { ref } from 'vue'
import Navbar from '@/components/Navbar.vue'
const name = ref('')
</script>
<template>
  <Navbar title="${title}" />
  <van-field v-model="name" label="${title}" />
  <van-button block>保存</van-button>
</template>
`

/** The main pages belong to no module: the project tab is the list of another one's records. */
const moduleOf = (file: string) => /src\/routes\/(?!pages\/)(\w+)\//.exec(file)?.[1]

/** Pages that load code which belongs to the pages of another module. */
function strangers(output: Rolldown.RolldownOutput['output']) {
  const chunks = new Map(output.flatMap(file => (file.type === 'chunk' ? [[file.fileName, file]] : [])))
  const loaded = (name: string, seen = new Set<string>()): Set<string> => {
    const chunk = chunks.get(name)
    if (chunk && !chunk.isEntry && !seen.has(name)) {
      seen.add(name)
      for (const next of chunk.imports) loaded(next, seen)
    }
    return seen
  }
  const found: string[] = []
  for (const page of chunks.values()) {
    const home = moduleOf(page.facadeModuleId ?? '')
    if (!home) continue
    const files = [...loaded(page.fileName)].flatMap(name => chunks.get(name)?.moduleIds ?? [])
    const strange = files.find(file => (moduleOf(file) ?? home) !== home)
    if (strange) found.push(`${page.facadeModuleId} loads ${strange}`)
  }
  return found
}
