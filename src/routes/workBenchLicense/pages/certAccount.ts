import { defineRecord } from '@/records/defineRecord'
import type { Filed, Id } from '@/records/record'

interface PasswordChange {
  creator_name: string
  createtime: string
  old_password: string
}
interface Account extends Filed {
  admin_id: Id
  admin_name: string
  username: string
  platform: string
  account: string
  password: string
  phone: string
  remark: string
  attachment_id: string
  account_record: PasswordChange[]
  can_delete: number
}

const api = '/licensecert/cert_account'
const masked = (password: string) => password && '******'

const fields = {
  platform: { title: '平台', required: true },
  account: { title: '账号', required: true },
  password: { title: '密码', kind: 'password', required: true },
} as const
const more = {
  remark: { title: '备注', kind: 'textarea' },
  attachment_id: { title: '附件', kind: 'CustomFileUpload' },
} as const

export default defineRecord<Account>({
  marking: 'custom_certificate_account',
  name: '证书账号',
  api,
  right: 'personnelCertificate/certificateAccountManagement',

  computed: { btn: ({ btn, can_delete }) => ({ ...(btn || { is_edit: 1 }), is_del: can_delete }) },

  fields: {
    admin_id: { from: 'staff' },
    createtime: { range: ['reach_time_start', 'reach_time_end'] },
  },

  card: {
    title: 'username',
    rows: [{ 平台: 'platform' }, { 账号: 'account' }, { 登记日期: 'createtime', 登记人: 'creator_name' }],
  },

  list: {
    deletes: 'flagged',
    actions: [
      {
        text: '修改密码',
        color: '#f89207',
        asks: {
          url: `${api}/pass`,
          fields: { password: { title: '新密码', kind: 'password', placeholder: '请输入密码' } },
          buttons: ['保存', '关闭'],
          sends: ({ id }, { password }) => {
            if (!password) throw { msg: '请先输入密码' }
            return { id, password }
          },
          done: '修改成功',
        },
      },
    ],
  },

  form: {
    fields: {
      admin_id: { title: '人员', required: true },
      ...fields,
      phone: { title: '电话', required: true },
      ...more,
    },
  },

  detail: {
    applicant: false,
    fields: {
      admin_name: { title: '持证人', required: true },
      ...fields,
      password: { ...fields.password, shows: account => masked(account.password) },
      phone: { title: '手机号', required: true },
      ...more,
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
