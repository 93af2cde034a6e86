import { relaunch } from './platform/pages'
import type { PushEvent } from './platform/phone'
import { getToken } from './platform/storage'
import type { RecordType } from './records/recordTypePages'

/** Opens the record of a tapped notification, or the sign-in page if the user isn't signed in. */
export async function hearPush({ type, data }: PushEvent) {
  console.log('推送', type, data)
  if (type === 'receive') console.log('在线推送，接收到的消息内容', data)
  if (type !== 'click') return
  if (!getToken()) return relaunch('pages/login/index')
  const { openRecordDetail } = await import('./records/recordTypePages')
  const { payload } = data
  const open = () => {
    // Wait until saving is done and dialogs are answered: the page below may have to close after that.
    if (document.body.inert || document.querySelector('.van-dialog:not([style*="display: none"])'))
      setTimeout(open, 100)
    else openRecordDetail(payload?.type as RecordType, payload?.process_id)
  }
  setTimeout(open, 100)
}
