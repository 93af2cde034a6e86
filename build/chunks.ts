import type { Rolldown } from 'vite'

const heavy = /node_modules.(echarts|zrender|quill)/
const own = /node_modules.@?vant|src.(approval|forms|records|components|store|api|platform|utils)/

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
