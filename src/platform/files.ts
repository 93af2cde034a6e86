import { isPhone, platformName } from './device'
import { choose, confirm, previewImages, showLoading, toast } from './messages'
import { allowsDevice } from './permissions'

/** A stored file, as in records and in the answers to uploads. */
export interface Attachment {
  id: number | string
  filename: string
  /** The address of the file. Some answers have it as `fileurl`, others as `url`. */
  fileurl?: string
  url?: string
  /** The extension, possibly in capitals, or the word "image". */
  filetype?: string
  imagetype?: string
  /** The id and the name of the file's category, on pages that have categories. */
  type?: number | string
  typeName?: string
}

const megabytes = 30

/** Lets the user choose files or take a photo. Files that are too large are refused. */
export async function chooseFiles(wanted: { accept?: string; multiple?: boolean } = {}) {
  // Android's shell opens either the camera or the file chooser. Elsewhere, phones offer both by themselves.
  if (platformName !== 'android') return openChooser(wanted)
  void import('./phoneServices').then(({ deleteOldPhotos }) => deleteOldPhotos())
  const way = await choose('拍照', '选择文件')
  if (way === '拍照') return openChooser({ accept: 'image/*', capture: true })
  return way ? openChooser(wanted) : []
}

/** Opens the file chooser, or the camera with `capture`. In Android's shell, the chooser has no camera. */
export function openChooser({ accept = '', multiple = false, capture = false } = {}) {
  return new Promise<File[]>(resolve => {
    // Some phones lose an input that isn't in the document.
    document.querySelector('#file-chooser')?.remove()
    const input = document.body.appendChild(document.createElement('input'))
    Object.assign(input, { id: 'file-chooser', type: 'file', accept, multiple, hidden: true })
    input.toggleAttribute('capture', capture)
    input.addEventListener('change', () => resolve(refuseLarge([...(input.files ?? [])])))
    input.click()
  })
}

export function refuseLarge(files: File[]) {
  const fitting = files.filter(file => file.size <= megabytes * 1024 * 1024)
  if (fitting.length < files.length) toast(`文件不能超过${megabytes}MB`)
  return fitting
}

/** What happens to a downloaded file, by the extension of its name. */
export function purposeOf(name: string) {
  if (/\.(doc|xls|ppt|pdf|docx|xlsx|pptx)$/i.test(name)) return 'open'
  if (/\.(mp4|avi|rmvb|flv|wmv|mov|mkv)$/i.test(name)) return 'album'
  return 'none'
}

/** The name for the downloaded copy. Addresses often lack the name and the extension, which the file's record has. */
export function nameOfCopy({ filename, filetype, imagetype }: Stored, path: string) {
  const last = (path: string) => path.split(/[/\\]/).at(-1)
  const name = last(filename || decodeURIComponent(path)) || 'file'
  const extension = last(filetype || imagetype || '')
  return !extension || name.toLowerCase().endsWith(`.${extension.toLowerCase()}`)
    ? name
    : `${name}.${extension}`
}

/** Shows a picture, and offers any other file for download. */
export function showFile(file: Stored) {
  if (/^(jpg|gif|png|jpeg|image)$/.test(file.filetype ?? '')) previewImages([addressOf(file)])
  else void offerDownload(file)
}

export async function offerDownload(file: Stored) {
  if (await confirm('确定要下载附件吗?', '系统提示')) await downloadAndOpen(file)
}

/** Downloads a file. Phones then open documents and save videos to the album. */
async function downloadAndOpen(file: Stored) {
  const permission = {
    permissionID: 'WRITE_EXTERNAL_STORAGE',
    title: '写入存储权限',
    content: '需要外部存储(含相册)写入权限，下载文件',
  }
  if (!(await allowsDevice(permission))) return
  await download(file, async (path, { openDocument, saveVideo }) => {
    const use = purposeOf(path)
    if (use === 'open') {
      await new Promise(done => setTimeout(done, 500))
      await openDocument(path)
    } else if (use === 'album') {
      await saveVideo(path)
      toast('视频保存成功')
    }
  })
}

/** Downloads a document and opens it in the phone's viewer, whatever its extension. */
export const openFile = (file: Stored) => download(file, (path, { openDocument }) => openDocument(path))

type Stored = Partial<Attachment>
type Services = typeof import('./phoneServices')

const addressOf = ({ fileurl, url }: Stored) => fileurl || url || ''

async function download(file: Stored, use: (path: string, services: Services) => Promise<unknown>) {
  try {
    const link = linkTo(addressOf(file))
    link.download = nameOfCopy(file, link.pathname)
    if (!isPhone) return link.click()
    const services = await import('./phoneServices')
    const hideLoading = showLoading('下载中...')
    const path = await services.downloadFile(link.href, link.download).finally(hideLoading)
    await use(path, services)
  } catch (error) {
    console.error(error)
    toast((error as { msg?: string }).msg ?? '下载失败')
  }
}

/** Records can hold anything in place of an address, so only http and https are opened. */
function linkTo(href: string) {
  const link = document.createElement('a')
  Object.assign(link, { href, target: '_blank', rel: 'noopener' })
  if (!href || !/^https?:$/.test(link.protocol)) throw new Error(`no web address: ${href}`)
  return link
}
