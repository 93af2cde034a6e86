import { type Meaning, meaningOf } from '@/utils/meanings'

/** The keyboards of fields without Chinese text, found by the meaning of the field's name or by its label. */
const keyboards: readonly (readonly [Meaning, RegExp, 'tel' | 'numeric' | 'decimal' | 'email'])[] = [
  ['phone', /(电话|手机)(号码?)?$/, 'tel'],
  ['account', /(卡号|银行账[号户])$/, 'numeric'],
  ['rate', /^税率$/, 'decimal'],
  // Identity numbers can end with an X, and tax numbers can contain letters. Digit keyboards have no letters.
  ['identity', /身份证号?码?$|识别号$|税号$/, 'email'],
]

export const keyboardFor = (label: string, name = '') =>
  keyboards.find(
    ([meaning, labels]) => meaningOf(name) === meaning || labels.test(label.replace(/[(（].*$/, '')),
  )?.[2] ?? 'text'
