import { execFile } from 'node:child_process'
import { cp, mkdtemp, readFile, rm, symlink, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { promisify } from 'node:util'
import { expect, inject, onTestFinished, test } from 'vitest'

const projects = [
  ['android', 'app/src/main/AndroidManifest.xml', 'android.permission.CAMERA'],
  ['ios', 'App/App/Info.plist', '用于拍摄要上传的照片和视频'],
] as const
/** Runs the Capacitor CLI without its check for a newer Node.js, which only the builds need. */
const tool = "require('@capacitor/cli/dist/index').run()"

test.each(projects)(
  'the project for %s is complete, and keeps later changes',
  async (platform, file, wanted) => {
    const folder = await mkdtemp(join(tmpdir(), 'project-'))
    onTestFinished(() => rm(folder, { recursive: true }))
    for (const path of ['package.json', 'capacitor.config.ts', 'build'])
      await cp(path, join(folder, path), { recursive: true })
    await cp(join(inject('folder'), 'dist'), join(folder, 'dist'), { recursive: true })
    await symlink(resolve('node_modules'), join(folder, 'node_modules'))
    const shell = async (command: string) => {
      const words = ['-e', tool, 'cap', command, platform]
      const { stdout, stderr } = await promisify(execFile)(process.execPath, words, { cwd: folder })
      return stdout + stderr
    }
    const read = (path: string) => readFile(join(folder, platform, path), 'utf8')

    // The output would warn if a new version of Capacitor created different files.
    expect(await shell('add')).not.toContain('It should become')
    const written = await read(file)
    expect(written).toContain(wanted)
    await writeFile(join(folder, platform, file), written.replace(wanted, 'changed'))
    await shell('sync')
    expect(await read(file)).toBe(written.replace(wanted, 'changed'))

    if (platform === 'ios') return
    const plugins = 'app/capacitor.build.gradle'
    expect(await read(plugins)).not.toContain('push-notifications')
    await writeFile(join(folder, platform, 'app/google-services.json'), '{}')
    await shell('sync')
    expect(await read(plugins)).toContain('push-notifications')
  },
)
