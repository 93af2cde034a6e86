import { defineRecord } from '@/records/defineRecord'
import type { Filed } from '@/records/family'

interface PasswordChange {
  creator_name: string
  createtime: string
  old_password: string
}
interface Account extends Filed {
  admin_name: string
  platform: string
  account: string
  password: string
  phone: string
  remark: string
  attachment_id: string
  account_record: PasswordChange[]
}

const masked = (password: string) => password && '******'

export default defineRecord<Account>({
  marking: 'custom_certificate_account',
  name: '证书账号',
  api: '/licensecert/cert_account',
  right: 'personnelCertificate/certificateAccountManagement',

  detail: {
    applicant: false,
    fields: {
      admin_name: { title: '持证人', required: true },
      platform: { title: '平台', required: true },
      account: { title: '账号', required: true },
      password: { title: '密码', required: true, shows: account => masked(account.password) },
      phone: { title: '手机号', required: true },
      remark: { title: '备注', kind: 'textarea' },
      attachment_id: { title: '附件', kind: 'CustomFileUpload' },
    },
    tables: {
      account_record: {
        title: '变更记录',
        columns: {
          修改人: 'creator_name',
          修改时间: 'createtime',
          原密码: change => masked(change.old_password),
        },
      },
    },
  },
})
