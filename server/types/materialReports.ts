import { type Answer, type Call, type Data, defineCalls } from '../define'

/* The lines of all approved documents about materials, each with what its document says. */

const kinds = [
  'plan',
  'brauch',
  'buy',
  'put',
  'out',
  'refund_stock',
  'clearing',
  'refund_goods',
  'check',
  'allot',
  'initial',
]

const report = (kind: string) => (call: Call) => {
  const { theme = '', ...request } = call.body
  const rows = call.all(`material_${kind}`, { approve_status: 99 }).flatMap(document => {
    const { item, remark, ...told } = document
    return item.map((line: Data, place: number) => ({ ...told, ...line, id: document.id * 1000 + place }))
  })
  return call.page(rows, { ...request, [`${kind}_theme`]: theme })
}

export default defineCalls(
  Object.fromEntries(
    kinds.map((kind): [string, Answer] => [
      `/project/material/report/${kind}`,
      [`statement/material/${kind}`, report(kind)],
    ]),
  ),
)
