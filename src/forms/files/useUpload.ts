import { computed, nextTick, ref } from 'vue'
import { reasonOf } from '@/api'
import { raise } from '@/platform/events'
import { type Attachment, offerDownload } from '@/platform/files'
import { previewImages, showLoading, toast } from '@/platform/messages'
import {
  allowsDevice,
  checkDevicePermission,
  offerSettings,
  type PermissionOutcome,
} from '@/platform/permissions'
import { businessServer, readAnswer } from './send'

/** A list of files that are uploaded to the business server as soon as they are chosen. */
export function useUpload() {
  const option = businessServer()
  const files = ref<Attachment[]>([])
  const running = ref(0)
  let hideLoading = () => {}

  void askPermissions()

  const showPicker = () => void nextTick().then(() => raise('$upload-show', {}))

  /** An upload begins. */
  function uploadChange() {
    if (!running.value++) hideLoading = showLoading('上传中...')
  }

  function onuploadEnd({ responseText }: { responseText: string }) {
    if (!--running.value) hideLoading()
    try {
      files.value.push(readAnswer(responseText))
      showPicker()
    } catch (failure) {
      toast(reasonOf(failure))
    }
  }

  function deleteClick(index: number) {
    files.value.splice(index, 1)
    showPicker()
  }

  async function lookClick(file: Attachment) {
    const address = file.url || file.fileurl || ''
    if (/^(jpg|gif|png|jpeg)$/.test(file.imagetype || file.filetype || '')) return previewImages([address])
    const permission = {
      permissionID: 'WRITE_EXTERNAL_STORAGE',
      title: '写入存储权限说明',
      content: '用于存储图片/视频、文件等信息',
    }
    if (await allowsDevice(permission)) await offerDownload({ ...file, fileurl: address })
  }

  function resetFiles() {
    files.value = []
  }

  const uploading = computed(() => running.value > 0)
  return { option, files, uploading, uploadChange, onuploadEnd, deleteClick, lookClick, resetFiles }
}

/** Asks for the permissions to read files and take photos early, so that no dialog interrupts the choice of a file. */
async function askPermissions() {
  const refusal = await checkDevicePermission({
    permissionID: 'READ_EXTERNAL_STORAGE',
    title: '读取存储权限说明',
    content: '用于上传文件、图片/视频等信息',
  }).then(
    () => undefined,
    (outcome: PermissionOutcome) => outcome,
  )
  const camera = { permissionID: 'CAMERA', title: '相机权限使用说明', content: '用于拍照等信息' }
  await checkDevicePermission(camera).catch(() => {})
  if (refusal) await offerSettings(refusal)
}
