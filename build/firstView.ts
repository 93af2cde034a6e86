import { readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { Window } from 'happy-dom'
import type { Plugin } from 'vite'

/** The pages that the app usually starts with, each with the localStorage that leads there. */
const starts = {
  'pages/info-page': {},
  'pages/login/index': { isFirstOpen: 'true' },
  'pages/tabbar/home': { isFirstOpen: 'true', token: '"signed in"', menu: '[]', buttonAuth: '[]' },
}

/** Replaces the first page if the app's code fails to load, or hasn't started the app after 30 seconds. */
const problem = `
  <p style="margin: 40vh 0 12px">页面打开失败，请检查网络</p>
  <button
    style="width: 160px; height: 44px; border-radius: 22px; background: var(--brand); color: #fff"
    onclick="location.reload()"
  >重试</button>`

const showFirst = `
  const app = document.getElementById('app')
  const { isFirstOpen, token } = localStorage
  const first = !isFirstOpen ? 'pages/info-page' : token ? 'pages/tabbar/home' : 'pages/login/index'
  if (!isFirstOpen || ['', '#/', '#/' + first].includes(location.hash))
    app.append(document.getElementById(first).content)
  const tell = () => {
    app.innerHTML = \`<center>${problem}</center>\`
  }
  addEventListener('error', ({ target }) => target.tagName === 'SCRIPT' && tell(), true)
  setTimeout(() => 'vApp' in app.dataset || tell(), 30_000)`

/** Runs the built app in happy-dom and returns the HTML of its first page. */
async function drawnBy(dist: string, html: string, stored: object) {
  const url = 'http://localhost/'
  const window = new Window({
    url,
    console: { ...console, log() {} },
    settings: {
      enableJavaScriptEvaluation: true,
      suppressInsecureJavaScriptEnvironmentWarning: true,
      fetch: { virtualServers: [{ url, directory: dist }] },
    },
  })
  const never = () => new Promise(() => {})
  Object.assign(window, { fetch: never, setTimeout: () => 0 })
  Object.assign(window.localStorage, stored)
  window.document.write(html)
  await window.happyDOM.waitUntilComplete()
  const drawn = window.document.getElementById('app')?.innerHTML.replace(/<!--.*?-->/gs, '')
  await window.happyDOM.close()
  if (!drawn) throw new Error(`The start with ${JSON.stringify(stored)} draws nothing`)
  return drawn
}

/**
 * Writes the first pages and their styles into index.html, so that they show before the app's code has loaded. They
 * are inert until the app has started and renders the same page in their place.
 */
export function firstView(): Plugin {
  return {
    name: 'first-view',
    apply: 'build',
    async writeBundle({ dir = '' }) {
      const file = join(dir, 'index.html')
      const html = await readFile(file, 'utf8')
      const [link = '', href = ''] = /<link rel="stylesheet"[^>]*href="(.*?)">/.exec(html) ?? []
      const bare = html.replace(link, '')
      let views = ''
      for (const [route, stored] of Object.entries(starts))
        views += `<template id="${route}"><div inert>${await drawnBy(dir, bare, stored)}</div></template>\n`
      const styles = await readFile(join(dir, href), 'utf8')
      await writeFile(
        file,
        html
          .replace(link, () => `<style>${styles}</style>`)
          .replace('</body>', () => `${views}<script>{${showFirst}\n}</script>\n</body>`),
      )
    },
  }
}
