import type { Plugin, Rolldown } from 'vite'

const heavy = /node_modules.(echarts|zrender|quill)/
const common =
  /node_modules.@?vant|src.(approval|forms|records|components(?!.charts)|store|api|platform|utils|routes.[^/]+$)/

/** Whether a module imports none of the heavy libraries, not even indirectly. */
function isLight(id: string, modules: Rolldown.ChunkingContext, seen = new Set<string>()): boolean {
  if (seen.has(id)) return true
  seen.add(id)
  return (
    !heavy.test(id) &&
    (modules.getModuleInfo(id)?.importedIds ?? []).every(next => isLight(next, modules, seen))
  )
}

/**
 * Bundles the code that every start needs into one file, and the common code that pages share into another: phones load
 * a few large files faster than many small ones. Most pickers and sheets then need only one further file, and only that
 * one can be loaded again after a failure (`importCode`).
 */
export const codeSplitting: Rolldown.CodeSplittingOptions = {
  groups: [
    { name: 'start', tags: ['$initial'] },
    {
      name: (id, modules) => (isLight(id, modules) ? 'kit' : null),
      debugName: 'kit',
      test: common,
      minShareCount: 2,
    },
  ],
}

/**
 * Makes Chromium compile all of the entry file and `kit` when they load. Otherwise it compiles each function on its
 * first call, which delays the next page after a tap.
 */
export const compileEarly = (): Plugin => ({
  name: 'compile-early',
  apply: 'build',
  generateBundle: {
    // The comment only works on the first line. Vite prepends a line, too, so this has to run later.
    order: 'post',
    handler(_, bundle) {
      for (const chunk of Object.values(bundle))
        if (chunk.type === 'chunk' && (chunk.isEntry || chunk.name === 'kit'))
          chunk.code = `//# allFunctionsCalledOnLoad\n${chunk.code}`
    },
  },
})

/** Lets `importCode` in `src/platform/loadCode.ts` load all code that isn't part of the start. */
export const retryImports = (): Plugin => ({
  name: 'retry-imports',
  apply: 'build',
  generateBundle: {
    // Vite looks for the original calls.
    order: 'post',
    handler(_, bundle) {
      const chunks = Object.values(bundle).filter(file => file.type === 'chunk')
      const imported = new Set(chunks.flatMap(chunk => chunk.imports))
      for (const chunk of chunks)
        chunk.code = chunk.code.replace(/\bimport\(["'`]\.\/([^"'`]+)["'`]\)/g, (call, file) =>
          // `kit` and pages that their own parts import stay at their address: other code looks for them there.
          file.startsWith('kit-') || (chunk.name === 'routes' && imported.has(`assets/${file}`))
            ? call
            : `importCode('./${file}')`,
        )
    },
  },
})

/**
 * Puts the styles of each chunk into its code. As separate files, they could get lost on a bad line, and while one is
 * missing, Safari doesn't apply those that come after it.
 */
export const stylesInCode = (): Plugin => ({
  name: 'styles-in-code',
  apply: 'build',
  enforce: 'post',
  generateBundle(_, bundle) {
    const moved = new Set<string>()
    for (const chunk of Object.values(bundle)) {
      const files = chunk.type === 'chunk' && chunk.viteMetadata?.importedCss
      if (!files) continue
      // Those of the entry file are in index.html.
      for (const file of chunk.isEntry ? [] : files) {
        const styles = JSON.stringify((bundle[file] as Rolldown.OutputAsset).source)
        chunk.code = `document.head.appendChild(document.createElement('style')).textContent = ${styles};\n${chunk.code}`
        moved.add(file)
      }
      files.clear()
    }
    for (const file of moved) delete bundle[file]
  },
})
