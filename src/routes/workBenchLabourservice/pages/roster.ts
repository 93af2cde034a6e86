import { defineRecord } from '@/records/defineRecord'
import type { Amount, Filed, Id } from '@/records/record'
import { loadFields, ownFields } from '@/records/shown/pageFields'
import { labelOf, sexOptions, workerTypeOptions } from '@/utils/labels'
import { labourRanges } from '../../searchedDates'
import { days, payStatus, searchedProject, statistics, wageSums } from '../statistics'
import { workTypes } from './register'

interface Worker extends Filed {
  worker_name: string
  worker_sex: number
  id_number: string
  worker_age: number
  worker_phone: string
  address: string
  type_id: Id
  type_name: string
  worer_nature: number
  team_id: Id
  team_name: string
  bank_name: string
  bank_number: string
  remark: string
  worker_cost: Amount
  overtime_cost: Amount
  worker_photo: Id
  attachment_id: string
}

const photo = ownFields({
  worker_photo: { title: '图片', kind: 'CustomImageUpload', placeholder: '没有了' },
})

export default defineRecord<Worker>({
  marking: 'labour_roster',
  name: '工人花名册',
  api: '/labourservice/roster',
  right: 'labourService/manage/roster',
  titles: { list: '工人花名册', form: '工人', detail: '工人花名册查看' },

  fields: {
    ...labourRanges,
    worker_sex: { options: sexOptions },
    type_id: { from: 'workcraft_type' },
    worer_nature: { options: workerTypeOptions },
    team_id: { from: 'team' },
  },

  card: {
    title: ({ worker_name, worker_sex, worker_age }) =>
      `${worker_name || '-'} ${labelOf(sexOptions, worker_sex)} ${worker_age ?? ''}`,
    rows: [
      { 用工性质: 'worer_nature' },
      { 身份证号: 'id_number' },
      { 所属班组: 'team_name', 工种: 'type_id' },
      { 登记日期: 'createtime', 登记人: 'creator_name' },
      { 所属公司: 'firm_name' },
    ],
  },

  list: { deletes: 'any' },

  form: {
    fields: {
      worker_name: { title: '姓名', required: true },
      worker_sex: { title: '性别', kind: 'radio', value: 1 },
      id_number: { title: '身份证号', required: true },
      worker_age: { title: '年龄', kind: 'inputNumber' },
      worker_phone: { title: '联系电话', required: true },
      address: { title: '家庭住址' },
      type_id: { title: '工种', required: true },
      worer_nature: { title: '工人性质', kind: 'radio', required: true, value: 1 },
      team_id: { title: '所属班组' },
      bank_name: { title: '开户银行' },
      bank_number: { title: '银行卡号' },
      remark: { title: '备注', kind: 'textarea' },
      worker_cost: { title: '点工工价(元/工天)', kind: 'inputNumber' },
      overtime_cost: { title: '加班费(元/小时)', kind: 'inputNumber' },
      worker_photo: { title: '图片', kind: 'CustomImageUpload' },
      attachment_id: { title: '附件', kind: 'CustomFileUpload' },
    },
  },

  detail: {
    /** The fields of the server's settings instead of those of the form, with the photo at the end. */
    fields: async () => {
      const fields = await loadFields('labour_roster')
      return [...fields.filter(({ _fc_drag_tag: kind }) => kind !== 'CustomImageUpload'), ...photo]
    },
    tabs: {
      关联项目: statistics(
        'roster_id',
        {
          url: '/labourservice/roster/statis/project',
          columns: {
            项目名称: 'project_name',
            用工工资: { money: 'use_wage' },
            已结算: { money: 'paid_use_wage' },
            未结算: { money: 'residue_wage' },
          },
        },
        wageSums,
      ),
      用工登记: statistics('roster_id', {
        url: '/labourservice/roster/statis/register',
        search: {
          project_id: searchedProject,
          time: days('用工', 'start_time', 'end_time'),
          reasons: { title: '事由' },
        },
        columns: {
          项目名称: 'project_name',
          用工事由: 'reasons',
          用工开始日期: 'start_time',
          用工结束日期: 'end_time',
          记工类型: ({ type }) => labelOf(workTypes, type),
          分项: ({ type, type_name }) => (type ? type_name : ''),
          '日薪/单价(元)': { price: 'cost' },
          '加班费(元/小时)': { money: 'overtime_cost' },
          '工天/工程量': { count: 'quantity' },
          '加班时长(小时)': { count: 'overtime_min' },
          '上班工资(元)': { money: 'work_wage' },
          '加班工资(元)': { money: 'overtime_wage' },
          总工资: { money: 'total_wage' },
          备注: 'remark',
        },
      }),
      劳务付款: statistics('roster_id', {
        url: '/labourservice/roster/statis/payment',
        search: { project_id: searchedProject, time: days('申请', 'start_time', 'end_time') },
        columns: {
          付款主题: 'payment_theme',
          项目名称: 'project_name',
          '申请金额（元）': { money: 'apply_wage' },
          '已支付（元）': { money: 'paid_money' },
          '支付状态（元）': payStatus,
          申请时间: 'apply_time',
        },
      }),
    },
  },
})
