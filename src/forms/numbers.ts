import { withoutMarks } from '@/utils/text'

/* A typed number is either understood or refused. It never becomes a different number. */

/**
 * Converts the full-width digits, points and minus signs that Chinese keyboards type, and copied amounts such as
 * "1,500.00". "1,500" stays: it could also be a mistyped 1.500.
 */
export const readDigits = (typed: string) =>
  withoutMarks(typed)
    .replace(/[０-９．－]/g, sign => String.fromCharCode(sign.charCodeAt(0) - 0xfee0))
    .replace(/。/g, '.')
    .replace(/^\s*-?[1-9]\d{0,2}([,，]\d{3})+([,，]\d{3}|\.\d+)\s*$/, sum => sum.replace(/[,，]/g, ''))

/** Turns "007." into "7", and ".5" into "0.5". */
export const tidyNumber = (typed: string) =>
  typed
    .trim()
    .replace(/^(-?)0+(?=\d)/, '$1')
    .replace(/^(-?)\./, '$10.')
    .replace(/(\d)\.$/, '$1')

const isYuan = (label: string) => /金额|[(（]元[)）]/.test(label)

/** The text of a read-only number. Amounts in yuan get two decimals. */
export function shownNumber(label: string, value: unknown) {
  const typed = isYuan(label) && /^-?\d+(\.\d)?$/.exec(String(value))
  return typed ? typed[0] + (typed[1] ? '0' : '.00') : value
}

/**
 * The error message for the value of a number field, if it is invalid. Amounts in yuan have at most two decimals,
 * quantities and prices any number of them. Only `signed` fields can be below 0.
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
  // Sums of larger amounts would lose digits.
  if (/^-?\d{13}/.test(tidyNumber(typed))) return '金额过大'
  return /\.\d\d\d*[1-9]/.test(typed) ? '最多两位小数' : undefined
}
