import { defineEntries } from '@/records/defineEntries'
import { useUserStore } from '@/store/user'
import { today } from '@/utils/dates'
import { feePayment } from '../../feePayment'

export default defineEntries({
  play: {
    ...feePayment('投标报名支付', '/tender/enroll/pay'),
    sends: ({ id }, entered) => ({
      ...entered,
      id,
      invoice_time: today(),
      outer_issuer: useUserStore().userInfo?.id,
    }),
  },
})
