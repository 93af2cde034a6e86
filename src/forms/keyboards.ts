import { type Meaning, meaningOf } from '@/utils/meanings'

/** What is written without Chinese characters opens a keyboard without them, by what its field holds or its label. */
const keyboards: readonly (readonly [Meaning, RegExp, 'tel' | 'numeric' | 'decimal' | 'email'])[] = [
  ['phone', /(电话|手机)(号码?)?$/, 'tel'],
  ['account', /(卡号|银行账[号户])$/, 'numeric'],
  ['rate', /^税率$/, 'decimal'],
  // Identity numbers can end with an X, tax numbers hold any letter: no keyboard of digits has these.
  ['identity', /身份证号?码?$|识别号$|税号$/, 'email'],
]

export const keyboardFor = (label: string, name = '') =>
  keyboards.find(
    ([meaning, labels]) => meaningOf(name) === meaning || labels.test(label.replace(/[(（].*$/, '')),
  )?.[2] ?? 'text'
