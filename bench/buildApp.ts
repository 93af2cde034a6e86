import { build, type Rolldown } from 'vite'
import { pageTable } from '../src/utils/pageTable'

/** Builds the app into a folder, and returns the pages that load code of another module. */
export async function buildApp(folder: string) {
  const { output } = (await build({
    logLevel: 'error',
    build: { outDir: folder },
  })) as Rolldown.RolldownOutput
  return strangers(output)
}

/** The main pages in `pages/` belong to no module: they may load code of modules, as the project tab does. */
const modules = new Set(pageTable.map(route => route.split('/')[0]))
modules.delete('pages')
/** The module of a file. Files in other folders are shared and have none. */
function moduleOf(file: string) {
  const folder = /src\/routes\/(\w+)\//.exec(file)?.[1]
  return modules.has(folder) ? folder : undefined
}

/** Finds the pages that load code of another module. */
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
