import { build, type Rolldown } from 'vite'
import { expect, test } from 'vitest'
import { newPhone, signIn } from './app'

const dot =
  'iVBORw0KGgoAAAANSUhEUgAAAAoAAAAKCAYAAACNMs+9AAAAFUlEQVR42mNk+M9Qz0AEYBxVSF+FABJADveWkH6oAAAAAElFTkSuQmCC'
const image = { name: 'a.png', mimeType: 'image/png', buffer: Buffer.from(dot, 'base64') }

test('an image in a rich text is shown from its stored address', async () => {
  const phone = await signIn('staff')
  const { page } = phone
  await phone.open('z_subPackage_myInfor/pages/editor/index?html=<b>现场</b>')
  await page.locator('.ql-editor').tap()
  const chooser = page.waitForEvent('filechooser')
  await phone.tap('插入图片')
  await (await chooser).setFiles(image)
  const inserted = page.locator('.ql-editor img')
  await expect.poll(() => inserted.evaluate(shown => (shown as HTMLImageElement).naturalWidth)).toBe(10)
  expect(await inserted.getAttribute('src')).toMatch(/^http.*\.png$/)
})

test('harmful code is removed from rich texts', async () => {
  const { page } = await newPhone()
  const built = (await build({
    configFile: false,
    logLevel: 'error',
    build: { write: false, lib: { entry: 'src/components/cleanHtml.ts', formats: ['iife'], name: 'tested' } },
  })) as Rolldown.RolldownOutput[]
  await page.addScriptTag({ content: built[0]?.output[0].code ?? '' })
  const clean = (html: string) => page.evaluate(`tested.cleanHtml(${JSON.stringify(html)})`)

  expect(await clean('<p onclick="steal()">a<script>steal()</script></p>')).toBe('<p>a</p>')
  expect(await clean('<a href="javascript:steal()">a</a><a href="#/pages/x">b</a>')).toBe('<a>a</a><a>b</a>')
  expect(await clean('<form action="https://x.example"><input></form>')).toBe('')
  expect(await clean('a<style>body { display: none }</style>')).toBe('a')
  // The app would click it when the user goes back, as that closes sheets by a click on their `van-overlay`.
  expect(await clean('<i class="van-overlay ql-ui" data-cover>a</i>')).toBe('<i class="ql-ui">a</i>')

  const harmless =
    '<p style="text-align: center;"><strong>a</strong><img src="https://x.example/a.png" width="40"></p>'
  expect(await clean(harmless)).toBe(harmless)
  expect(await clean('<a href="https://x.example">a</a>')).toContain('target="_blank"')
})
