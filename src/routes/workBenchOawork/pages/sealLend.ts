import { defineRecord } from '@/records/defineRecord'
import type { Filed, Id } from '@/records/record'
import { optionsOf, yesNoLabels } from '@/utils/labels'

interface LentDocument extends Filed {
  datum_name: string
  need_num: Id
  /** The name of `sealer_time` in a search. */
  sealerTime: string
  sealer_time: string
  is_return: number
  return_time: string
  recipient_name: string
}

const api = '/oawork/seal_lend'

/** Sealed documents. Some have to be returned. */
export default defineRecord<LentDocument>({
  marking: 'seal_lend',
  name: '借出与归还',
  api,
  right: 'personnel/seal/sealLend',
  titles: { list: '借出与归还' },

  fields: {
    is_return: { options: optionsOf(yesNoLabels) },
    sealerTime: { range: ['sealer_start_time', 'sealer_end_time'] },
  },

  card: {
    title: 'datum_name',
    rows: [
      { 所属公司: 'firm_name' },
      { 所属部门: 'department_name', 盖章份数: 'need_num' },
      { 盖章日期: 'sealer_time', 是否需要返还: 'is_return' },
      { 返还日期: 'return_time', 接收人: 'recipient_name' },
      { 登记人: 'creator_name' },
    ],
  },

  list: {
    readOnly: true,
    deletes: 'none',
    opens: () => undefined,
    actions: [
      {
        text: '返还',
        color: '#edb800',
        when: ({ is_return }) => Boolean(is_return),
        asks: { url: `${api}/give_back`, title: '是否确认返还?', sends: ({ id }) => ({ ids: id }) },
      },
    ],
  },
})
