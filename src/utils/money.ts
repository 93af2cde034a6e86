import { Decimal } from 'decimal.js'

export type Amount = number | string
/** Records may lack an amount. */
type Given = Amount | null | undefined

/** An empty or unreadable amount counts as 0. */
function read(amount: Given) {
  const text = String(amount ?? '').trim()
  return new Decimal(text && Number.isFinite(Number(text)) ? text : 0)
}
const total = (amounts: Given[]) => Decimal.sum(0, ...amounts.map(read))

const arithmetic = (write: (result: Decimal) => string) => ({
  sum: (...amounts: Given[]) => write(total(amounts)),
  /** The first amount minus the others. */
  difference: (amount: Given, ...others: Given[]) => write(read(amount).minus(total(others))),
  product: (a: Given, b: Given) => write(read(a).times(read(b))),
  /** 0 if the divisor is 0 or empty. */
  quotient: (a: Given, b: Given) => write(read(b).isZero() ? read(0) : read(a).div(read(b))),
})

const cents = (value: Decimal) => value.toDecimalPlaces(2)

/** Rounded half up, always with two decimals: "12.50". */
export const { sum, difference, product, quotient } = arithmetic(result => cents(result).toFixed(2))
/** The same without rounding or padding: "12.5". */
export const exact = arithmetic(result => result.toFixed())
/** The same without rounding, for quantities: "12.50", "0.125". */
export const quantity = arithmetic(result => result.toFixed(Math.max(2, result.decimalPlaces())))

/** The amount, but at most the cap. A negative cap counts as 0: too much has been paid already. */
export function capped(amount: Given, cap: Given) {
  const limit = read(cap).lt(0) ? '0.00' : cap || 0
  return read(amount).gt(read(limit)) ? limit : amount
}

const shownWith =
  (write: (amount: Given) => string) =>
  <T>(amount: T) => {
    const text = String(amount ?? '').trim()
    return text && Number.isFinite(Number(text)) ? write(text) : amount
  }
/** An amount as every page shows it: "12.50". Anything but a number stays as it is. */
export const money = shownWith(sum)
/** The price of a single piece, which can have more than two decimals: "12.50", "0.125". */
export const price = shownWith(quantity.sum)
/** An amount with its unit, for labels that don't name it: "12.50元". */
export const yuan = (amount: Given) => (amount || amount === 0 ? `${money(amount)}元` : '')

/** Splits an amount that includes tax at `rate` percent. */
export function splitInvoiceTax(total_money: Given, rate: Given) {
  const percent = Number.parseFloat(String(rate)) || 0
  const gross = read(total_money)
  const tax = gross.times(percent).div(100 + percent)
  return { tax_money: cents(tax).toNumber(), money: cents(gross.minus(tax)).toNumber() }
}
