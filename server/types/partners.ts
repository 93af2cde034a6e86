import { defineType, files, fixed, input, partner, pick, radio, refuse, remark, select } from '../define'

const kinds: { readonly [type: string]: string } = { 1: '联营单位', 2: '建设单位', 3: '供应商' }

/** The project owners, with the details that invoices to them contain. */
export const owners = [
  ['临江新城投资开发有限公司', '国有企业', '沈国强', '临江市新城大道1号'],
  ['云溪区教育局', '政府机关', '马文静', '临江市云溪区学府路2号'],
  ['澄湖置业有限公司', '民营企业', '钱立新', '临江市澄湖路66号'],
  ['临江市人民医院', '事业单位', '方慧', '临江市康复路18号'],
  ['云溪区水利局', '政府机关', '蒋明亮', '临江市云溪区堤顶路9号'],
].map(([name, nature, contacts, address], index) => ({
  name,
  type_id: 2,
  nature,
  contacts,
  phone: `1390002000${index + 1}`,
  address,
  tax_num: `91320500MA1WXXXX2${index}`,
  bank_name: '临江商业银行营业部',
  bank_account: `320501640000020${index}`,
}))

export default defineType({
  marking: partner,
  name: '往来单位',
  api: '/basics/btype',
  // Everyone sees projects, and these link to their partners.
  readers: [''],
  form: [
    input('name', '单位名称', { required: true }),
    fixed('type_name', '所属分类', { required: true }),
    pick('nature', '单位性质', 'btype_nature', { kind: 'select' }),
    input('legal', '法人代表'),
    input('address', '单位地址'),
    radio('tax_type', '税务类型', { 1: '一般纳税人', 2: '小规模纳税人', 3: '个体户' }, { value: '1' }),
    input('tax_num', '纳税人识别号'),
    input('bank_name', '开户行'),
    input('bank_account', '银行卡号'),
    input('contacts', '联系人'),
    input('phone', '联系人手机号'),
    remark(),
    files(),
  ],
  further: [select('type_id', '所属分类', kinds)],
  search: ['name', 'nature', 'contacts', 'phone', 'firm_id'],
  state: { status: 1 },
  derived: { type_name: partner => kinds[partner.type_id] ?? '' },
  beforeSave: ({ name, type_id }) => {
    if (!String(name ?? '').trim()) refuse('请输入单位名称')
    if (!Object.hasOwn(kinds, type_id)) refuse('请选择所属分类')
  },
  filters: { type_id: (partner, type) => type === '0' || String(partner.type_id) === type },
  seeds: [
    ...['青禾建设发展有限公司', '远桥工程合作有限公司'].map(name => ({
      name,
      type_id: 1,
      nature: '民营企业',
    })),
    ...[
      ['磐石基础工程有限公司', '郭立军'],
      ['畅流管道工程有限公司', '夏志明'],
      ['文汇办公用品经营部', '苏雅琴'],
      ['望山钢铁贸易有限公司', '祝建平'],
      ['安居防水材料经营部', '汤小红'],
      ['鼎石混凝土有限公司', '贾建军'],
      ['北川钢材贸易有限公司', '邵明'],
      ['力合机械租赁有限公司', '龙海波'],
      ['众匠建筑劳务有限公司', '万春生'],
    ].map(([name, contacts], index) => ({
      name,
      type_id: 3,
      nature: name?.endsWith('经营部') ? '个体工商户' : '民营企业',
      tax_type: name?.endsWith('经营部') ? '3' : '1',
      contacts,
      phone: `1390003000${index}`,
      tax_num: `91320500MA1WXXXX3${index}`,
      bank_name: '临江商业银行开发区支行',
      bank_account: `62170000000000000${index}1`,
    })),
    ...owners,
  ],
})
