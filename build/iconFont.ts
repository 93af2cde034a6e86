import type { Plugin } from 'vite'

/** Moves the icon font out of Vant's styles into its own file, which browsers only fetch when an icon shows. */
export function iconFont(): Plugin {
  return {
    name: 'icon-font',
    apply: 'build',
    generateBundle(_, bundle) {
      for (const file of Object.values(bundle)) {
        if (file.type !== 'asset' || !file.fileName.endsWith('.css')) continue
        file.source = String(file.source).replace(/url\("?data:font\/woff2[^,]*,([^")]+)"?\)/, (_, font) => {
          const id = this.emitFile({
            type: 'asset',
            name: 'icons.woff2',
            source: Buffer.from(font, 'base64'),
          })
          // The styles are part of the page, so this is relative to index.html.
          return `url(${this.getFileName(id)})`
        })
      }
    },
  }
}
