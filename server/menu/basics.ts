import type { Chapter } from './chapter'

export const basics: Chapter = {
  title: '基础信息',
  name: 'basics',
  sections: [
    {
      path: 'basicInformation/relationalCompany',
      folder: 'workBenchBasics/pages',
      entries: [
        {
          title: '联营单位',
          icon: 'handshake',
          name: 'list1',
          page: 'btype/index?type=1',
          marking: 'basicInfo_relationalCompany_list1',
        },
        { title: '建设单位', icon: 'building-office', name: 'list2', page: 'btype/index?type=2' },
        { title: '供应商', icon: 'storefront', name: 'list3', page: 'btype/index?type=3' },
        { title: '单位性质', icon: 'tag', name: 'nature', page: 'btypeNature/index' },
      ],
    },
    {
      path: 'basicInformation/project',
      folder: 'workBenchBasics/pages',
      entries: [
        {
          title: '物资基础库',
          icon: 'cube',
          name: 'material',
          page: 'materials/index',
          marking: 'basics_material',
        },
        { title: '物资类别', icon: 'shapes', name: 'materialsType' },
        { title: '项目类别', icon: 'buildings', name: 'project_type' },
        { title: '资料类别', icon: 'folder', name: 'project_file' },
        { title: '分项类别', icon: 'ruler', name: 'subentry' },
        { title: '现场人员', icon: 'users', name: 'scene' },
        { title: '工种类别', icon: 'hard-hat', name: 'project_worker' },
      ],
    },
    {
      path: 'basicInformation/tender',
      folder: 'workBenchBasics/pages',
      entries: [
        { title: '招标方式', icon: 'gavel', name: 'tender_bidding' },
        { title: '投标状态', icon: 'flag', name: 'tender_type' },
      ],
    },
    {
      path: 'basicInformation/finance',
      folder: 'workBenchBasics/pages',
      entries: [
        { title: '支付方式', icon: 'credit-card', name: 'pay_type' },
        { title: '税率类别', icon: 'percent', name: 'tax_rate' },
        { title: '项目收入项', icon: 'trend-up', name: 'pro_inc_subject' },
        { title: '项目支出项', icon: 'trend-down', name: 'pro_exp_subject' },
        { title: '其他收入项', icon: 'plus-circle', name: 'other_inc_subject' },
        { title: '其他支出项', icon: 'minus-circle', name: 'other_exp_subject' },
        { title: '扣款科目', icon: 'scissors', name: 'withhold_subject' },
        { title: '暂扣科目', icon: 'pause-circle', name: 'retainage_subject' },
        { title: '保函类别', icon: 'envelope-simple', name: 'project_backletter' },
        { title: '保证金类别', icon: 'vault', name: 'margin_type' },
      ],
    },
  ],
}

export const reports: Chapter = {
  title: '统计报表',
  name: 'report',
  sections: [
    {
      path: 'statement/operate',
      folder: 'workBenchStatement/pages',
      entries: [
        { title: '经营报表', icon: 'chart-line-up', name: 'manageBoard' },
        { title: '项目收入', icon: 'hand-arrow-down', name: 'proInc' },
        { title: '项目支出', icon: 'hand-arrow-up', name: 'proExp' },
        { title: '其他收入', icon: 'plus-circle', name: 'otherInc' },
        { title: '其他支出', icon: 'minus-circle', name: 'otherExp' },
        { title: '项目收支汇总', name: 'total', marking: 'pro_inc_exp_total', buttons: [] },
      ],
    },
    {
      path: 'statement/finance',
      folder: 'workBenchStatement/pages',
      entries: [
        { title: '项目保证金', icon: 'vault', name: 'proMar' },
        { title: '投标保证金', icon: 'gavel', name: 'tenMar' },
        { title: '个人备用金', icon: 'user-circle', name: 'creImp' },
        { title: '项目备用金', icon: 'piggy-bank', name: 'proImp' },
        { title: '项目报销', icon: 'invoice', name: 'proRei' },
        { title: '公司报销', icon: 'receipt', name: 'firRei' },
        { title: '往来汇总', icon: 'handshake', name: 'btypeCol' },
        { title: '施工合同', icon: 'crane-tower', name: 'buildCon' },
        { title: '采购合同', icon: 'signature', name: 'buyerCon' },
      ],
    },
    {
      path: 'statement/material',
      folder: 'workBenchStatement/pages/material',
      entries: [
        { title: '材料计划', icon: 'list-checks', name: 'plan' },
        { title: '需用申请', icon: 'clipboard-text', name: 'brauch' },
        { title: '材料采购', icon: 'shopping-cart', name: 'buy' },
        { title: '材料入库', icon: 'box-arrow-down', name: 'put' },
        { title: '材料出库', icon: 'box-arrow-up', name: 'out' },
        { title: '材料退库', icon: 'arrow-u-up-left', name: 'refund_stock' },
        { title: '材料结算', icon: 'calculator', name: 'clearing' },
        { title: '材料退货', icon: 'truck', name: 'refund_goods' },
        { title: '材料盘点', icon: 'barcode', name: 'check' },
        { title: '材料调拨', icon: 'arrows-left-right', name: 'allot' },
        { title: '材料初期', icon: 'flag', name: 'initial' },
      ],
    },
  ],
}
