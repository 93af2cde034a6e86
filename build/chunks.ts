import type { Plugin, Rolldown } from 'vite'

const heavy = /node_modules.(echarts|zrender|quill)/
const own = /node_modules.@?vant|src.(approval|forms|records|components(?!.charts)|store|api|platform|utils)/

/** Whether a module brings none of the heavy libraries with it. */
function isLight(id: string, modules: Rolldown.ChunkingContext, seen = new Set<string>()): boolean {
  if (seen.has(id)) return true
  seen.add(id)
  return (
    !heavy.test(id) &&
    (modules.getModuleInfo(id)?.importedIds ?? []).every(next => isLight(next, modules, seen))
  )
}

/**
 * What every start needs is one file, and what many pages share is another: a phone fetches few files faster than
 * many small ones. Each page keeps what only it needs.
 */
export const codeSplitting: Rolldown.CodeSplittingOptions = {
  groups: [
    { name: 'start', tags: ['$initial'] },
    {
      name: (id, modules) => (isLight(id, modules) ? 'kit' : null),
      debugName: 'kit',
      test: own,
      minShareCount: 6,
    },
  ],
}

/**
 * The start and the kit arrive while nobody waits for a tap. Chromium is told to compile all of them then, and not each
 * function when the next page calls it.
 */
export const compileEarly = (): Plugin => ({
  name: 'compile-early',
  apply: 'build',
  generateBundle: {
    // Only the first line counts, and Vite puts one before the others as well.
    order: 'post',
    handler(_, bundle) {
      for (const chunk of Object.values(bundle))
        if (chunk.type === 'chunk' && (chunk.isEntry || chunk.name === 'kit'))
          chunk.code = `//# allFunctionsCalledOnLoad\n${chunk.code}`
    },
  },
})
