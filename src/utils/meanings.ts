/*
 * Servers don't tell what the fields of a record hold, and forms only know their own fields. So the meaning of a field
 * is derived from its name, wherever it is read, shown or entered.
 */

export type Meaning =
  | 'list'
  /** Yuan, with two decimals. */
  | 'money'
  /** Yuan for a single piece. It can have more than two decimals. */
  | 'price'
  | 'count'
  /** Percent. */
  | 'rate'
  /** The id of another record. */
  | 'id'
  /** A number that stands for a text, or for yes and no. */
  | 'code'
  | 'phone'
  /** A bank account number. */
  | 'account'
  /** The identity number of a person, or the tax number of a company. */
  | 'identity'
  | 'text'
  /** The progress of a task. */
  | 'progress'

/** The first match counts. */
const meanings: readonly (readonly [RegExp, Meaning | undefined])[] = [
  // Not lists, but objects with a key for each month or kind.
  [/^(money|water|unpaid)_list$/, undefined],
  [/(^|_)(list|item|node|admin_info)$/, 'list'],
  [
    /^(data|pc|info|children|options|custom_set|invoice_apply|admin_user|responsible|update_list|removed_datum)$/,
    'list',
  ],
  [
    /^(account_record|change_record|margin_give|protocol_cost|undo_retainage|use_cert|(type|use|tender|expire)_count)$/,
    'list',
  ],
  [/(^|_)(money|wage|amount)(_(alter|apply2?|open|total))?$|_(cost|deduction)$/, 'money'],
  [/^(income|expend|deduction|price_total|put_total)$/, 'money'],
  [/(^|_)price$|^cost$/, 'price'],
  [/_count$|^quantity$/, 'count'],
  [/^tax_rate$/, 'rate'],
  [/(^|_)phone$/, 'phone'],
  [/(^|_)bank_(account|number|card)$/, 'account'],
  [/(^|_)id_(number|card)$|^tax(payer)?_num/, 'identity'],
  [/^contact_man$/, 'text'],
  [/_(id|unit|man)$|photo$|^(supplier|principal|firm_account|funds_type|pay_type|approve_sign)$/, 'id'],
  [/(^|_)(status|type|mode|nature|property|grade|result|sex|education|sgin)$|^(is|can|need)_/, 'code'],
  [/^(code|total|required|visible|long_valid|marriage|politics_visage|source|kind|won|unread)$/, 'code'],
  [/(name|title|text|label)$/, 'text'],
  [/^progress$/, 'progress'],
]

const known = new Map<string, Meaning | undefined>()
export function meaningOf(field: string) {
  if (!known.has(field)) known.set(field, meanings.find(([names]) => names.test(field))?.[1])
  return known.get(field)
}
