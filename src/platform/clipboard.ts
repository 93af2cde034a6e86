import { toast } from './messages'

/** Copies a text to the clipboard and shows whether that worked. */
export async function copyText(text: string) {
  try {
    await navigator.clipboard.writeText(text)
  } catch {
    if (!copySelected(text)) return toast('复制失败')
  }
  toast('复制成功')
}

/** On pages that come over plain HTTP, browsers only copy selected text. */
function copySelected(text: string) {
  const field = document.body.appendChild(document.createElement('textarea'))
  field.value = text
  field.select()
  const isCopied = document.execCommand('copy')
  field.remove()
  return isCopied
}
