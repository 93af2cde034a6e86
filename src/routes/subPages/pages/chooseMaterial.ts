import { definePickers, picker, pickerOf } from '@/records/definePicker'
import type { Amount } from '@/records/record'
import { materialBuyStatusOptions } from '@/utils/labels'
import { approvedOfProject } from '../bills'
import { demandRows, type Material, materialRows, materialTitle } from '../materials'

interface Stock extends Material {
  stock_count: Amount
}

const ofProject = ({ project_id, project_name }: Readonly<Record<string, string>>) => ({
  project_id,
  project_name,
})

/** The options of `buy_status` in the search. The list pages of enquiries and orders get them from the server. */
const buyStatus = { buy_status: { options: materialBuyStatusOptions } }

export default definePickers({
  index: pickerOf(() => import('../../workBenchBasics/pages/materials'), {
    title: '基础库选择',
    several: true,
    card: ({ chooseType = '0' }) => ({
      title: materialTitle,
      rows: chooseType === '0' ? [...materialRows, ...demandRows] : materialRows,
    }),
    flat: true,
    filter: ({ project_id }) => ({ project_id }),
    offers: { status: 1 },
  }),

  project: picker<Stock>({
    title: '项目材料库选择',
    url: '/project/material/stock',
    several: true,
    card: { title: materialTitle, rows: [...materialRows, { 库存数量: 'stock_count' }] },
    flat: true,
    filter: ({ project_id, brauch_id }) => ({ project_id, brauch_id, exist_stock: 2 }),
  }),

  brauch: pickerOf(() => import('../../workBenchOnSite/pages/material/brauch'), {
    title: '需用申请选择',
    announces: true,
    preset: ofProject,
    filter: { approve_status: 99 },
  }),

  enquiry: pickerOf(() => import('../../workBenchOnSite/pages/material/enquiry'), {
    title: '采购询价选择',
    announces: true,
    fields: buyStatus,
    ...approvedOfProject,
  }),

  /** Orders in any approval status. */
  buy: pickerOf(() => import('../../workBenchOnSite/pages/material/buy'), {
    title: '采购单选择',
    announces: true,
    fields: buyStatus,
    preset: ofProject,
  }),

  put: pickerOf(() => import('../../workBenchOnSite/pages/material/put'), {
    title: '入库单选择',
    announces: true,
    without: ['approve_status'],
    preset: ofProject,
    filter: { approve_status: 99 },
  }),

  out: pickerOf(() => import('../../workBenchOnSite/pages/material/out'), {
    title: '出库单选择',
    announces: true,
    without: ['approve_status'],
    preset: ofProject,
    filter: { approve_status: 99 },
  }),

  clearing: pickerOf(() => import('../../workBenchOnSite/pages/material/clearing'), {
    title: '材料结算单选择',
    ...approvedOfProject,
  }),
})
