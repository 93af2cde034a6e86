import { toast } from './messages'

/** Puts a text on the clipboard and says so. */
export async function copyText(text: string) {
  try {
    await navigator.clipboard.writeText(text)
  } catch {
    if (!copySelected(text)) return toast('复制失败')
  }
  toast('复制成功')
}

/** Browsers keep the clipboard from pages that come over plain HTTP, unless the text is selected. */
function copySelected(text: string) {
  const field = document.body.appendChild(document.createElement('textarea'))
  field.value = text
  field.select()
  const isCopied = document.execCommand('copy')
  field.remove()
  return isCopied
}
