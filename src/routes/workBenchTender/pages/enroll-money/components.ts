import { defineEntries } from '@/records/defineEntries'
import { feePayment } from '../../feePayment'

export default defineEntries({
  play: feePayment('报名费缴纳支付', '/tender/enroll/money/pay', {
    remark: 'pay_remark',
    files: 'pay_attachment_id',
  }),
})
