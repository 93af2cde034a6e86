import type { Chapter } from './chapter'

export const tender: Chapter = {
  title: '投标管理',
  name: 'tender',
  sections: [
    {
      path: 'tender',
      folder: 'workBenchTender/pages',
      entries: [
        { title: '投标看板', icon: 'presentation-chart', name: 'board', page: 'tenderBoard/index' },
        {
          title: '投标立项',
          icon: 'target',
          name: 'project',
          page: 'tenderProject/index',
          marking: 'tender_project',
        },
        { title: '投标修订', name: 'project/update', marking: 'tender_update', buttons: ['form'] },
        {
          title: '投标报名',
          icon: 'pencil-line',
          name: 'enroll',
          page: 'tenderEnroll/index',
          marking: 'tender_enroll',
        },
        {
          title: '报名费缴纳',
          icon: 'hand-coins',
          name: 'enrollMoney',
          page: 'enroll-money/index',
          marking: 'tender_enroll_money',
          buttons: ['tender/enroll/add', 'tender/enroll/edit'],
        },
        { title: '开标登记', icon: 'gavel', name: 'open', page: 'open_bid/index', marking: 'tender_open' },
      ],
    },
    {
      path: 'tender/tenderMoney',
      folder: 'workFinance/pages',
      entries: [
        {
          title: '报名费收取',
          icon: 'hand-arrow-down',
          name: 'enrollReceive',
          marking: 'tender_enroll_receive',
        },
        {
          title: '保函费收取',
          icon: 'envelope-simple',
          name: 'letterReceive',
          marking: 'margin_letter_receive',
        },
      ],
    },
    {
      path: 'financeManagement',
      folder: 'workFinance/pages',
      entries: [{ title: '投标结算', icon: 'calculator', name: 'bidMoney', marking: 'tender_open_money' }],
    },
    {
      path: 'enterpriseLicense',
      folder: 'workBenchTender/pages',
      entries: [{ title: '备案信息', icon: 'archive', name: 'filingInformation', marking: 'license_record' }],
    },
  ],
}

export const finance: Chapter = {
  title: '收付管理',
  name: 'finance',
  sections: [
    {
      path: 'financeManagement/board',
      folder: 'workFinance/pages',
      entries: [
        { title: '项目看板', icon: 'chart-donut', name: 'projectBoard' },
        { title: '经营看板', icon: 'chart-line-up', name: 'manageBoard' },
        { title: '历史收款', name: 'projectBoard/receipt', marking: 'history_receipt', buttons: [] },
        { title: '历史付款', name: 'projectBoard/payment', marking: 'history_payment', buttons: [] },
        { title: '扣款', name: 'projectBoard/deduct', marking: 'deduct_money', buttons: [] },
        { title: '暂扣款', name: 'projectBoard/retainage', marking: 'retainage_money', buttons: [] },
      ],
    },
    {
      path: 'financeManagement/receipt',
      folder: 'workFinance/pages',
      entries: [
        { title: '项目收款', icon: 'hand-arrow-down', name: 'projectReceipt', marking: 'project_receipt' },
        {
          title: '应收登记',
          icon: 'notepad',
          name: 'receivableReceipt',
          marking: 'receivable_receipt',
          buttons: ['add', 'edit', 'receive'],
        },
        { title: '日常收款', icon: 'coins', name: 'everydayReceipt', marking: 'everyday_receipt' },
      ],
    },
    {
      path: 'financeManagement/pay',
      folder: 'workFinance/pages',
      entries: [
        { title: '项目付款', icon: 'hand-arrow-up', name: 'projectPay', marking: 'project_pay' },
        { title: '日常付款', icon: 'wallet', name: 'everydayPay', marking: 'everyday_pay' },
        { title: '公司报销', icon: 'receipt', name: 'firmReimbursePay', marking: 'firm_reimburse_pay' },
        {
          title: '项目报销',
          icon: 'invoice',
          name: 'projectReimbursePay',
          marking: 'project_reimburse_pay',
        },
        {
          title: '工资结算',
          icon: 'money-wavy',
          name: 'salaryClearing',
          marking: 'salary_clearing',
          buttons: ['edit', 'pay'],
        },
        { title: '支付记录', name: 'billsPay', buttons: ['add', 'edit'] },
      ],
    },
  ],
}

export const funds: Chapter = {
  title: '资金票据',
  name: 'funds',
  sections: [
    {
      path: 'financeManagement/invoice',
      folder: 'workFinance/pages',
      entries: [
        {
          title: '外经证',
          icon: 'globe-hemisphere-east',
          name: 'outer',
          page: 'invoiceOuter/index',
          marking: 'outer_business',
          buttons: ['add', 'edit', 'issueBtn', 'cancelBtn'],
        },
        {
          title: '开票申请',
          icon: 'receipt',
          name: 'open',
          page: 'invoiceOpen/index',
          marking: 'open_invoice',
          buttons: ['add', 'edit', 'register'],
        },
        {
          title: '收票登记',
          icon: 'tray-arrow-down',
          name: 'receive',
          page: 'invoiceReceive/index',
          marking: 'receive_invoice',
        },
      ],
    },
    {
      path: 'financeManagement',
      folder: 'workFinance/pages',
      entries: [
        { title: '资金账户', icon: 'bank', name: 'account', marking: 'firm_account' },
        { title: '交易明细', icon: 'list-magnifying-glass', name: 'trade' },
        { title: '资金调拨', icon: 'swap', name: 'deploy', marking: 'firm_account_deploy' },
      ],
    },
    {
      path: 'financeManagement/margin',
      folder: 'workFinance/pages',
      entries: [
        { title: '投标保证金', icon: 'gavel', name: 'marginGive', marking: 'margin_give' },
        {
          title: '项目保证金',
          icon: 'vault',
          name: 'marginGive/project',
          page: 'marginGive/index?navTitle=项目保证金',
        },
        { title: '投标保函', icon: 'envelope-simple', name: 'marginLetter', marking: 'margin_letter' },
        {
          title: '项目保函',
          icon: 'shield-check',
          name: 'marginLetter/project',
          page: 'marginLetter/index?navTitle=项目保函',
        },
        { title: '保证金收取', icon: 'hand-arrow-down', name: 'marginReceive', marking: 'margin_receive' },
        { title: '保证金返还', icon: 'arrow-u-up-left', name: 'marginReturn', marking: 'margin_return' },
      ],
    },
    {
      path: 'financeManagement/imprest',
      folder: 'workFinance/pages',
      entries: [
        { title: '备用金申请', icon: 'piggy-bank', name: 'imprestApply', marking: 'imprest_apply' },
        {
          title: '备用金还款',
          icon: 'hand-coins',
          name: 'imprestRefund',
          marking: 'imprest_refund',
          buttons: ['add', 'edit', 'reach'],
        },
      ],
    },
  ],
}
