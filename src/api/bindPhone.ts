import { learnClientId } from '@/platform/phone'
import { requestApi } from './request'

/** Has the notifications for the user who is signed in come to this phone. */
export const bindPhone = () =>
  learnClientId(client_id => {
    requestApi({ url: '/admin/user/bind_cid', method: 'POST', data: { client_id } }).then(
      () => console.log('绑定cid成功'),
      () => console.log('绑定失败'),
    )
  }).catch(console.log)
