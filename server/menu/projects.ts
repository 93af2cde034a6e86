import type { Chapter } from './chapter'

export const projects: Chapter = {
  title: '项目管理',
  name: 'project',
  sections: [
    {
      path: 'projectManagement',
      folder: 'pages/tabbar',
      entries: [
        {
          title: '项目列表',
          icon: 'buildings',
          name: 'projectList',
          page: 'project',
          marking: 'project_list',
          buttons: ['add', 'edit', 'del', 'state'],
        },
        { title: '项目修订', name: 'projectList/update', marking: 'project_update', buttons: ['form'] },
      ],
    },
    {
      path: 'projectManagement',
      folder: 'workBenchProject/pages',
      entries: [
        {
          title: '签证管理',
          icon: 'seal-check',
          name: 'visaList',
          page: 'visa/index',
          marking: 'project_visa',
        },
        {
          title: '施工日志',
          icon: 'notebook',
          name: 'projectCnstruction',
          page: 'project-construction/index',
          marking: 'construction_log',
        },
        {
          title: '现场监控',
          icon: 'security-camera',
          name: 'construction/sceneVideo',
          page: 'site/index',
          marking: 'project_monitoring',
        },
        { title: '项目资料库', icon: 'folder-open', name: 'projectFile' },
      ],
    },
    {
      path: 'projectManagement/budget',
      folder: 'workBenchProject/pages',
      entries: [
        { title: '收入预算', icon: 'trend-up', name: 'income', marking: 'income_budget' },
        { title: '直接预算', icon: 'calculator', name: 'direct', marking: 'direct_budget' },
        { title: '间接预算', icon: 'chart-pie-slice', name: 'indirect', marking: 'indirect_budget' },
      ],
    },
    {
      path: 'progress/progressMan',
      folder: 'workBenchProgress/pages',
      entries: [
        {
          title: '进度计划',
          icon: 'kanban',
          name: 'progressPlan',
          page: 'progressTotal/index',
          marking: 'progress_total',
          buttons: ['add', 'edit', 'del', 'projectManagement/plan/total/edit'],
        },
        {
          title: '计划明细',
          name: 'progressPlan/progressTotal',
          marking: 'progress_son',
          buttons: ['add', 'edit', 'del'],
        },
        {
          title: '计划明细',
          name: 'progressPlan/progressTotal/detail',
          marking: 'progress_total_detail',
          buttons: [],
        },
        {
          title: '进度填报',
          icon: 'clipboard-text',
          name: 'progressPlan/progressTotal/fillIn',
          page: 'progress-write/index',
          marking: 'progress_write',
          buttons: ['edit', 'projectManagement/plan/write/edit'],
        },
      ],
    },
  ],
}

export const contracts: Chapter = {
  title: '合同管理',
  name: 'contract',
  sections: [
    {
      path: 'contract',
      folder: 'workBenchProject/pages',
      entries: [
        { title: '施工合同', icon: 'crane-tower', name: 'construction', marking: 'construction_contract' },
        { title: '施工合同补充', name: 'construction/replenish', marking: 'construction_contract_replenish' },
        { title: '采购合同', icon: 'shopping-cart', name: 'procurement', marking: 'procurement_contract' },
        { title: '采购合同变更', name: 'procurement/alter', marking: 'procurement_contract_alter' },
        {
          title: '内包协议',
          icon: 'handshake',
          name: 'insourcing',
          page: 'protocol/index',
          marking: 'insourcing_protocol',
        },
      ],
    },
  ],
}

export const materials: Chapter = {
  title: '材料管理',
  name: 'material',
  sections: [
    {
      path: 'sceneMan/material',
      folder: 'workBenchOnSite/pages/material',
      entries: [
        { title: '材料计划', icon: 'list-checks', name: 'plan', marking: 'material_plan' },
        { title: '需用申请', icon: 'clipboard-text', name: 'brauch', marking: 'material_brauch' },
        { title: '采购询价', icon: 'scales', name: 'enquiry', marking: 'material_enquiry' },
        { title: '采购单', icon: 'shopping-cart', name: 'buy', marking: 'material_buy' },
        { title: '入库单', icon: 'box-arrow-down', name: 'put', marking: 'material_put' },
        { title: '出库单', icon: 'box-arrow-up', name: 'out', marking: 'material_out' },
        {
          title: '退库单',
          icon: 'arrow-u-up-left',
          name: 'refundStock',
          page: 'refund_stock/index',
          marking: 'material_refund_stock',
        },
        {
          title: '退货单',
          icon: 'truck',
          name: 'refundGoods',
          page: 'refund_goods/index',
          marking: 'material_refund_goods',
        },
        { title: '材料结算', icon: 'calculator', name: 'clearing', marking: 'material_clearing' },
        { title: '材料盘点', icon: 'barcode', name: 'check', marking: 'material_check' },
        { title: '材料调拨', icon: 'arrows-left-right', name: 'allot', marking: 'material_allot' },
        { title: '库存期初', icon: 'flag', name: 'initial', marking: 'material_initial' },
        { title: '材料库存', icon: 'warehouse', name: 'stock' },
      ],
    },
  ],
}

export const site: Chapter = {
  title: '现场管理',
  name: 'site',
  sections: [
    {
      path: 'sceneMan/quality',
      folder: 'workBenchOnSite/pages/quality',
      entries: [
        { title: '质量巡检', icon: 'seal-check', name: 'inspect', marking: 'quality_inspect' },
        { title: '质量整改', icon: 'wrench', name: 'rectify', marking: 'quality_rectify' },
      ],
    },
    {
      path: 'sceneMan/safety',
      folder: 'workBenchOnSite/pages/safety',
      entries: [
        { title: '安全巡检', icon: 'hard-hat', name: 'inspect', marking: 'safety_inspect' },
        {
          title: '安全整改',
          icon: 'warning',
          name: 'rectify',
          marking: 'safety_rectify',
          buttons: ['add', 'sceneMan/quality/safety/edit'],
        },
      ],
    },
    {
      path: 'sceneMan/lease',
      folder: 'workBenchOnSite/pages/lease',
      entries: [
        { title: '进场登记', icon: 'sign-in', name: 'register', marking: 'lease_register' },
        {
          title: '进出场明细',
          icon: 'arrows-left-right',
          name: 'inout',
          marking: 'lease_inOut',
          buttons: [],
        },
        { title: '租赁结算', icon: 'calculator', name: 'clearing', marking: 'lease_clearing' },
        { title: '临时机械', icon: 'bulldozer', name: 'temporary', marking: 'lease_temporary' },
      ],
    },
    {
      path: 'sceneMan/majorSubpackage',
      folder: 'workBenchOnSite/pages/subletting',
      entries: [
        {
          title: '进度款申报',
          icon: 'chart-line-up',
          name: 'subpackageProgress',
          page: 'progress/index',
          marking: 'subletting_progress',
        },
        {
          title: '完工结算',
          icon: 'flag-checkered',
          name: 'subpackageComplete',
          page: 'completion/index',
          marking: 'subletting_completion',
        },
        {
          title: '零星劳务',
          icon: 'shovel',
          name: 'subpackageLabour',
          page: 'labour/index',
          marking: 'subletting_labour',
          buttons: [
            'sceneMan/majorSubpackage/subpackageComplete/add',
            'sceneMan/majorSubpackage/subpackageComplete/edit',
          ],
        },
      ],
    },
  ],
}

export const labour: Chapter = {
  title: '劳务管理',
  name: 'labour',
  sections: [
    {
      path: 'labourService/manage',
      folder: 'workBenchLabourservice/pages',
      entries: [
        { title: '班组管理', icon: 'users-three', name: 'team', marking: 'labour_team' },
        { title: '工人花名册', icon: 'identification-card', name: 'roster', marking: 'labour_roster' },
        {
          title: '项目班组',
          icon: 'tree-structure',
          name: 'projectTeam',
          page: 'project_team/index',
          marking: 'labour_project_team',
        },
        {
          title: '项目花名册',
          icon: 'address-book',
          name: 'projectRoster',
          page: 'project_roster/index',
          marking: 'labour_project_roster',
        },
        { title: '用工登记', icon: 'calendar-check', name: 'register', marking: 'labour_register' },
        { title: '劳务付款', icon: 'money-wavy', name: 'payment', marking: 'labour_payment' },
        {
          title: '劳务付款支付',
          name: 'payment/pay',
          marking: 'labour_payment_pay',
          buttons: ['labourService/manage/payment/add', 'labourService/manage/payment/edit'],
        },
      ],
    },
  ],
}
