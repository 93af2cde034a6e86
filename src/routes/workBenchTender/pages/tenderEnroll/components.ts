import { defineEntries } from '@/records/defineEntries'
import { useUserStore } from '@/store/user'
import { today } from '@/utils/dates'
import { feePayment } from '../../feePayment'

export default defineEntries({
  play() {
    const invoice_time = today()
    return {
      ...feePayment('投标报名支付', '/tender/enroll/pay'),
      sends: ({ id }, entered) => ({
        ...entered,
        id,
        invoice_time,
        outer_issuer: useUserStore().userInfo?.id,
      }),
    }
  },
})
