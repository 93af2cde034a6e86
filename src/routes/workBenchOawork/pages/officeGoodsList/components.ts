import { userKnows } from '@/forms/saving'
import { defineEntries } from '@/records/defineEntries'
import type { Amount } from '@/records/record'

interface Goods {
  name: string
  brand: string
  unit: string
  manufacturer: string
  price: Amount
  inqty_num: Amount
}

export default defineEntries<{ goods: Goods[] }>({
  /** Adds several goods with their stock. */
  add: {
    title: '批量导入',
    url: '/oawork/goods/add',
    sends(_, { goods }) {
      if (!goods.length) throw userKnows
      return goods
    },
    lines: {
      goods: {
        title: '物品清单',
        columns: {
          物品名称: 'name',
          '品牌/规格': 'brand',
          计量单位: 'unit',
          '单价(元)': 'price',
          制造商: 'manufacturer',
        },
        add: [
          {
            text: '新增',
            row: () => ({ name: '', brand: '', unit: '', manufacturer: '', price: '', inqty_num: '' }),
            opens: true,
          },
        ],
        removes: true,
        editor: {
          title: '添加物品清单',
          checks: true,
          fields: {
            name: { title: '物品名称', required: true },
            brand: { title: '品牌/规格', required: true },
            unit: { title: '计量单位', required: true },
            manufacturer: { title: '制造商', required: true },
            price: { title: '单价(元)', kind: 'inputNumber', required: true },
            inqty_num: { title: '本次入库量', kind: 'inputNumber', required: true },
          },
        },
      },
    },
  },
})
