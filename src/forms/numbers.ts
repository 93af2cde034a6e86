/* What people type as a number is understood or refused, never turned into another one. */

/** Chinese keyboards write digits and points in full width. */
export const halfWidth = (typed: string) =>
  typed.replace(/[０-９．－]/g, sign => String.fromCharCode(sign.charCodeAt(0) - 0xfee0)).replace(/。/g, '.')

/** "007." is 7. */
export const tidyNumber = (typed: string) =>
  typed
    .trim()
    .replace(/^(-?)0+(?=\d)/, '$1')
    .replace(/^(-?)\./, '$10.')
    .replace(/(\d)\.$/, '$1')

const isYuan = (label: string) => /金额|[(（]元[)）]/.test(label)

/** A number that is only shown: yuan have two decimals, whatever was typed once. */
export function shownNumber(label: string, value: unknown) {
  const typed = isYuan(label) && /^-?\d+(\.\d)?$/.exec(String(value))
  return typed ? typed[0] + (typed[1] ? '0' : '.00') : value
}

/**
 * Why what stands in a number field can't be taken. Yuan have two decimals; quantities and prices are exact. Only what
 * is `signed` can be below 0.
 */
export function numberMistake(
  label: string,
  value: unknown,
  { money = isYuan(label) && !label.includes('单价'), signed = false as boolean | 'rarely' } = {},
) {
  const typed = String(value ?? '').trim()
  if (!typed) return undefined
  if (!/^-?(\d+\.?\d*|\.\d+)$/.test(typed)) return '请输入正确的数字'
  if (!signed && Number(typed) < 0) return '不能小于0'
  if (!money) return undefined
  // Sums keep every digit of what is smaller.
  if (/^-?\d{13}/.test(tidyNumber(typed))) return '金额过大'
  return /\.\d\d\d*[1-9]/.test(typed) ? '最多两位小数' : undefined
}
