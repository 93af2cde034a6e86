import 'vant/es/toast/style'
import 'vant/es/dialog/style'
import 'vant/es/image-preview/style'
import './messageControls.css'
import { hasMouse } from './device'

export { showConfirmDialog, showDialog } from 'vant/es/dialog'
export { showImagePreview } from 'vant/es/image-preview'
export { closeToast, showLoadingToast, showToast } from 'vant/es/toast'

/** Photos are turned by touches. A mouse that drags one makes them, too. */
if (hasMouse) {
  let photo: Element | undefined
  const touch = (type: string, touches: MouseEvent[]) =>
    photo?.dispatchEvent(Object.assign(new Event(type, { bubbles: true, cancelable: true }), { touches }))

  window.addEventListener('mousedown', event => {
    const target = event.target as Element
    photo = target.closest('.van-image-preview__swipe') ? target : undefined
    if (photo) event.preventDefault()
    touch('touchstart', [event])
  })
  window.addEventListener('mousemove', event => touch('touchmove', [event]))
  window.addEventListener('mouseup', () => {
    touch('touchend', [])
    photo = undefined
  })
}
