import { learnClientId } from '@/platform/phone'
import { requestApi } from './request'

/** Tells the server to send the notifications of the signed-in user to this phone. */
export const bindPhone = () =>
  learnClientId(client_id => {
    requestApi({ url: '/admin/user/bind_cid', method: 'POST', data: { client_id } }).then(
      () => console.log('绑定cid成功'),
      () => console.log('绑定失败'),
    )
  }).catch(console.log)
