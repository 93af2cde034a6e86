import { defineStore } from 'pinia'
import { ref } from 'vue'
import { requestApi } from '@/api'
import {
  getToken,
  removeDepartment,
  removeStation,
  removeToken,
  removeUserInfo,
  setUserInfo,
  storage,
} from '@/platform/storage'

interface UserInfo {
  id: number
  username: string
  firm_id: number
  firm_name: string
  photo_url: string
  phone: string
  email: string
  token: string
}

export const useUserStore = defineStore('user', () => {
  /** Empty until the user signs in, undefined after they have signed out. */
  const userInfo = ref<Partial<UserInfo> | undefined>(storage.get('userInfo') || {})
  const token = ref(getToken())

  async function loginAction(account: string, password: string) {
    const { data } = await requestApi<UserInfo>({
      url: '/admin/user/login',
      method: 'POST',
      data: { login_type: 1, account, password },
      repeatable: true,
    })
    // These belong to the previous user.
    storage.remove('menu')
    storage.remove('buttonAuth')
    token.value = data.token
    storage.set('token', data.token)
    userInfo.value = data
    setUserInfo(data)
  }

  function logout() {
    console.log('=====清空')
    removeToken()
    removeUserInfo()
    removeStation()
    removeDepartment()
    storage.remove('menu')
    storage.remove('buttonAuth')
    token.value = ''
    userInfo.value = undefined
  }

  return { userInfo, token, loginAction, logout }
})
