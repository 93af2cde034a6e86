import type { Chapter } from './chapter'

const attendance = ['personnel/attendance/add', 'personnel/attendance/edit']

export const staff: Chapter = {
  title: '人事管理',
  name: 'staff',
  sections: [
    {
      path: 'personnel',
      folder: 'workBenchOawork/pages',
      entries: [
        {
          title: '人才招聘',
          icon: 'user-plus',
          name: 'talents',
          page: 'recruit/index',
          marking: 'talents_recruit',
        },
        {
          title: '人员档案',
          icon: 'identification-badge',
          name: 'Staff/archive',
          page: 'admin/index',
          marking: 'admin_user',
          buttons: [],
        },
        {
          title: '员工合同',
          icon: 'signature',
          name: 'Staff/sign',
          page: 'adminSign/index',
          marking: 'admin_sign',
        },
        {
          title: '请假出差',
          icon: 'calendar-check',
          name: 'attendance',
          page: 'staff/index',
          buttons: attendance,
        },
        { title: '请假', name: 'attendance/leave', marking: 'staff_leave', buttons: attendance },
        { title: '销假', name: 'attendance/eraseLeave', marking: 'staff_erase_leave', buttons: attendance },
        { title: '出差', name: 'attendance/evection', marking: 'staff_evection', buttons: attendance },
        { title: '加班', name: 'attendance/overtime', marking: 'staff_overtime', buttons: attendance },
        {
          title: '工资表登记',
          icon: 'money-wavy',
          name: 'payroll',
          page: 'staffSalary/index',
          marking: 'staff_salary',
        },
        { title: '系统用户', name: 'systemUser', marking: 'custom_system_user', buttons: [] },
      ],
    },
  ],
}

export const office: Chapter = {
  title: '行政办公',
  name: 'office',
  sections: [
    {
      path: 'personnel',
      folder: 'workBenchOawork/pages',
      entries: [
        {
          title: '通知公告',
          icon: 'megaphone',
          name: 'inform',
          marking: 'inform_notice',
          buttons: ['add', 'del'],
        },
      ],
    },
    {
      path: 'personnel/seal',
      folder: 'workBenchOawork/pages',
      entries: [
        { title: '印章管理', icon: 'stamp', name: 'sealInfo', marking: 'seal_info' },
        {
          title: '盖章申请',
          icon: 'note-pencil',
          name: 'sealApply',
          marking: 'seal_apply',
          buttons: ['add', 'edit', 'register'],
        },
        {
          title: '借出与归还',
          icon: 'arrows-clockwise',
          name: 'sealLend',
          marking: 'seal_lend',
          buttons: [],
        },
      ],
    },
    {
      path: 'personnel/car',
      folder: 'workBenchOawork/pages',
      entries: [
        {
          title: '用车申请',
          icon: 'steering-wheel',
          name: 'apply',
          marking: 'car_apply',
          buttons: ['add', 'edit', 'return'],
        },
        { title: '车辆管理', icon: 'car-profile', name: 'car', marking: 'car_list' },
        { title: '到期车辆', icon: 'calendar-x', name: 'carExpire' },
        { title: '驾驶员', icon: 'user-circle', name: 'driver', marking: 'car_driver' },
        { title: '到期驾驶员', icon: 'clock-countdown', name: 'driverExpire' },
      ],
    },
    {
      path: 'personnel/goodsBuy',
      folder: 'workBenchOawork/pages',
      entries: [
        { title: '物品管理', icon: 'package', name: 'officeGoodsList', marking: 'office_goods_list' },
        { title: '采购申请', icon: 'shopping-cart', name: 'officeGoodsBuy', marking: 'office_goods_buy' },
        { title: '物品领用', icon: 'tote', name: 'officeGoodsPull', marking: 'office_goods_pull' },
        { title: '登记入库', icon: 'box-arrow-down', name: 'officeGoodsPut', marking: 'office_goods_put' },
      ],
    },
  ],
}

export const certificates: Chapter = {
  title: '证书证照',
  name: 'certificate',
  sections: [
    {
      path: 'personnelCertificate',
      folder: 'workBenchLicense/pages',
      entries: [
        {
          title: '人员证书',
          icon: 'certificate',
          name: 'certificateList',
          page: 'workBench/index',
          marking: 'certificate_info',
        },
        { title: '证书库', name: 'certificateInquire', marking: 'certificate_inquire', buttons: [] },
        { title: '证书概览', icon: 'chart-donut', name: 'certChart' },
        {
          title: '证书账号',
          icon: 'key',
          name: 'certificateAccountManagement',
          page: 'certAccount/index',
          marking: 'custom_certificate_account',
        },
        { title: '一键配证', icon: 'magic-wand', name: 'licenseApply' },
        {
          title: '报建用证',
          icon: 'blueprint',
          name: 'certificateManagement',
          page: 'licenseApply/tender_apply?type=1',
          marking: 'certificate_apply',
        },
        {
          title: '投标用证',
          icon: 'gavel',
          name: 'certificateManagement/tender',
          page: 'licenseApply/tender_apply?type=2',
        },
      ],
    },
    {
      path: 'enterpriseLicense',
      folder: 'workBenchLicense/pages',
      entries: [
        {
          title: '企业证照',
          icon: 'building-office',
          name: 'licenseList',
          page: 'workBench/license-index',
          marking: 'license_info',
        },
        { title: '证照概况', icon: 'chart-pie-slice', name: 'licenseChart' },
        {
          title: '证照分类',
          icon: 'folders',
          name: 'licensesClassification',
          page: 'licenseType/index',
          buttons: ['add', 'edit', 'del'],
        },
      ],
    },
  ],
}
