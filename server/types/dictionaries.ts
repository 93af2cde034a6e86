import { amount, check, defineDictionaryType, input, number, radio, refuse } from '../define'

const project = 'basicInformation/project'
const finance = 'basicInformation/finance'

export default [
  defineDictionaryType('project_type', '项目类别', `${project}/project_type`, [
    '房屋建筑',
    '市政道路',
    '装饰装修',
    '机电安装',
    '园林绿化',
    '水利工程',
  ]),
  defineDictionaryType('project_file_type', '项目资料类别', `${project}/project_file`, [
    '施工图纸',
    '合同文件',
    '技术交底',
    '验收资料',
    '会议纪要',
    '竣工资料',
  ]),
  defineDictionaryType('materials_type', '物资类别', `${project}/materialsType`, {
    主材: ['钢材', '水泥', '商品混凝土', '砂石料'],
    辅材: ['模板木方', '五金配件', '防水材料'],
    周转材料: ['脚手架', '安全网'],
  }),
  defineDictionaryType('worker_craft_type', '工人工种类别', `${project}/project_worker`, [
    '木工',
    '钢筋工',
    '混凝土工',
    '砌筑工',
    '架子工',
    '电工',
    '焊工',
    '普工',
  ]),
  defineDictionaryType(
    'subentry_type',
    '分量分项类别',
    `${project}/subentry`,
    [
      { name: '钢筋绑扎', extra: '吨', price: '850.00' },
      { name: '模板安装', extra: '平方米', price: '46.00' },
      { name: '砌体砌筑', extra: '立方米', price: '280.00' },
    ],
    {
      further: [input('extra', '单位'), number('price', '单价')],
      beforeSave: ({ price }) => {
        if (amount(price).lt(0)) refuse('单价不能小于0')
      },
    },
  ),
  defineDictionaryType('bidding_type', '招标方式', 'basicInformation/tender/tender_bidding', [
    '公开招标',
    '邀请招标',
    '竞争性谈判',
    '直接委托',
  ]),
  defineDictionaryType(
    'tender_type',
    '投标项目状态',
    'basicInformation/tender/tender_type',
    [
      { name: '跟进中', kind: 0 },
      { name: '已报名', kind: 0 },
      { name: '已中标', kind: 1, won: 1 },
      { name: '未中标', kind: 1 },
      { name: '流标', kind: 1 },
    ],
    {
      further: [radio('kind', '是否作为开标结果', ['否', '是'])],
      // The page that edits the entries also sends a kind, but needs all entries. Its requests have an empty `status`.
      filters: { kind: (entry, kind, { body }) => body.status === '' || String(entry.kind) === kind },
    },
  ),
  defineDictionaryType('btype_nature', '单位性质', 'basicInformation/relationalCompany/nature', [
    '国有企业',
    '民营企业',
    '政府机关',
    '事业单位',
    '个体工商户',
  ]),

  defineDictionaryType('pay_type', '支付方式', `${finance}/pay_type`, [
    '银行转账',
    '现金',
    '承兑汇票',
    '支票',
  ]),
  defineDictionaryType('tax_rate_type', '税率类别', `${finance}/tax_rate`, ['1', '3', '6', '9', '13'], {
    // Invoices use the name as the tax rate. "9%" counts as 9.
    beforeSave: ({ name }) => check(number('name', '税率', { max: 100 }), String(name).replace(/%$/, '')),
  }),
  defineDictionaryType('pro_inc_subject_type', '项目收入科目', `${finance}/pro_inc_subject`, {
    工程款: ['预付款', '进度款', '结算款', '质保金'],
    其他收入: ['奖励款', '材料退款', '备用金还款'],
  }),
  defineDictionaryType('pro_exp_subject_type', '项目支出科目', `${finance}/pro_exp_subject`, {
    材料费: ['钢材款', '混凝土款', '辅材款'],
    人工费: ['劳务进度款', '零星用工'],
    机械费: ['塔吊租赁', '土方机械'],
    分包费: ['桩基工程款', '管网工程款'],
    现场经费: ['临时设施', '水电费', '差旅费'],
  }),
  defineDictionaryType('other_inc_subject_type', '其他收入科目', `${finance}/other_inc_subject`, {
    经营外收入: ['利息收入', '租金收入', '报名费收入', '投标费用收入', '保函费收入'],
    保证金: ['投标保证金收取', '履约保证金收取'],
  }),
  defineDictionaryType('other_exp_subject_type', '其他支出科目', `${finance}/other_exp_subject`, {
    办公费: ['办公用品', '通讯费', '快递费'],
    管理费: ['房租物业', '车辆费用', '招待费', '工资福利'],
    投标费: ['报名费', '标书制作费'],
    保证金支出: ['投标保证金缴纳', '履约保证金缴纳', '保函手续费'],
  }),
  defineDictionaryType('withhold_subject_type', '扣款科目', `${finance}/withhold_subject`, [
    '质量扣款',
    '安全扣款',
    '工期扣款',
  ]),
  defineDictionaryType('retainage_subject_type', '暂扣科目', `${finance}/retainage_subject`, [
    '质保金暂扣',
    '农民工工资保证金',
  ]),
  defineDictionaryType('backletter_type', '项目保函类别', `${finance}/project_backletter`, [
    '履约保函',
    '预付款保函',
    '农民工工资支付保函',
  ]),
  defineDictionaryType('margin_type', '保证金类别', `${finance}/margin_type`, [
    '履约保证金',
    '安全文明施工保证金',
    '农民工工资保证金',
  ]),
]
