/** What is written without Chinese characters opens a keyboard without them, by the name of its field or its label. */
const keyboards = [
  [/(^|_)phone$/, /(电话|手机)(号码?)?$/, 'tel'],
  [/(^|_)bank_(account|number|card)$/, /(卡号|银行账[号户])$/, 'numeric'],
  // Identity numbers can end with an X, tax numbers hold any letter: no keyboard of digits has these.
  [/(^|_)id_(number|card)$|^tax(payer)?_num/, /身份证号?码?$|识别号$|税号$/, 'email'],
] as const

export const keyboardFor = (label: string, name = '') =>
  keyboards.find(([names, labels]) => names.test(name) || labels.test(label.replace(/[(（].*$/, '')))?.[2] ??
  'text'
