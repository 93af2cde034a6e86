import type { Action, Filed } from '@/records/family'

interface Signed extends Filed {
  signer_status: number
}

/** Records that an approved contract was signed. */
export const signing = (url: string, signer: string): Action<Signed> => ({
  text: '合同签订',
  color: '#f89207',
  when: contract => contract.approve_status === 99 && Number(contract.signer_status) === 0,
  asks: {
    url,
    fields: {
      partyb_signer: { title: signer, kind: 'userNameSelect' },
      signer_time: { title: '签订日期', kind: 'datePicker' },
      signer_address: { title: '签订地址' },
      attachment_id: { title: '附件', kind: 'CustomFileUpload' },
    },
    done: '变更成功',
  },
})
