import { notified, people, setUp } from './approval'
import type { Answers, Call, Kind } from './declarations'
import { dateRange, type Field, pick, select } from './fields'
import { kinds, tiles } from './kinds'
import { menu } from './menu'
import { type Data, nest } from './values'

/** Fields that every list can be narrowed by. */
const common: { readonly [name: string]: Field } = {
  firm_id: pick('firm_id', '所属公司', 'firm'),
  approve_status: select('approve_status', '审批状态', {
    0: '草稿',
    1: '审批中',
    99: '审批通过',
    [-1]: '审批驳回',
  }),
  creator: pick('creator', '申请人', 'admin_user'),
  createtime: dateRange('createtime', '登记时间'),
  time: dateRange('time', '登记时间'),
}

/** A field in the format of the form designer: display settings and choices are JSON inside the JSON. */
function formEntry(call: Call, field: Field, index: number) {
  const { name, title, kind, value = '', required, props, added } = field
  const control = kind === name ? 'input' : kind
  const options = choices(call, field)
  return {
    id: index + 1,
    type: control,
    _fc_drag_tag: kind,
    title,
    name,
    value,
    props: JSON.stringify({ can_edit: 1, formRow: 1, disabled: false, ...props }),
    options: options.length ? JSON.stringify(options) : '',
    required: Number(required ?? false),
    weight: index,
    can_deleted: Number(added ?? false),
  }
}

const searchControls: { readonly [kind: string]: string } = {
  input: 'fuzzySearch',
  textarea: 'fuzzySearch',
  disabledInput: 'fuzzySearch',
  radio: 'select',
}
function searchEntry(call: Call, marking: string, field: Field, index: number) {
  const { name, title, kind } = field
  const options = choices(call, field, true)
  const page = field.to === 'project_list' ? 'projectSelect' : 'slot'
  return {
    marking,
    tab_type: 2,
    prop: name,
    label: title,
    inquireType: kind === name ? (options.length ? 'select' : page) : (searchControls[kind] ?? kind),
    visible: 1,
    required: 0,
    value: '',
    options,
    width: 120,
    sort: index,
    sortable: 0,
    render: '',
    replaceValue: '',
  }
}

/** The choices of a field: fixed codes, the entries of a dictionary, or a tree of companies or departments. */
function choices(call: Call, { options, to, kind }: Field, searched = false): Data[] {
  if (options) return Object.entries(options).map(([value, label]) => ({ label, text: label, value }))
  const target = kinds.get(String(to))
  if (!target?.tree || !(searched || ['elTreeSelect', 'select', 'radio'].includes(kind))) return []
  const option = (entry: Data): Data => {
    const label = entry[target.title]
    const own = { label, text: label, value: String(entry.id) }
    return entry.children ? { ...own, children: entry.children.map(option) } : own
  }
  const entries = call.all(target.marking).filter(entry => String(entry.status) !== '0')
  return (kind === 'elTreeSelect' ? nest(entries) : entries).map(option)
}

/** The search fields of a type. Default: texts, choices and references of the form, then company, state and date. */
function searchFields({ search, form = [], fields, approvers }: Kind): Field[] {
  const usual = form.filter(
    ({ kind, to }) =>
      ['input', 'radio', 'select'].includes(kind) || (to && !['file', 'image'].includes(String(to))),
  )
  const names = search ?? [
    ...usual.slice(0, 6).filter(field => !(field.name in common)),
    'firm_id',
    ...(approvers.length ? ['approve_status'] : []),
    'createtime',
  ]
  return names.flatMap(field =>
    typeof field === 'string' ? (fields.get(field) ?? common[field] ?? []) : field,
  )
}

/** Companies or departments in the format of tree pickers. */
const branches = (entries: readonly Data[]) =>
  nest(entries.filter(({ status }) => String(status) !== '0').map(({ id, pid, name }) => ({ id, pid, name })))

const node = (id: number, title: string, more: Data) => ({
  id,
  name: '',
  title,
  path: '',
  app_path: '',
  app_icon: '',
  extend: 'none',
  marking: '',
  is_approval: 0,
  ...more,
})
const needsApproval = (marking = '') => Number(Boolean(kinds.get(marking)?.approvers.length))

/** Users who may only add records see the tile, too, because it leads to their own. */
const isAdd = (button: string) => button.endsWith('/add')

/** The modules that the user may open, three levels deep, without empty groups. */
function modules(call: Call) {
  let id = 0
  return menu.flatMap(group => {
    const children = group.modules.flatMap(({ path, tiles }) => {
      const own = tiles
        .filter(({ right, buttons }) => [right, ...buttons.filter(isAdd)].some(right => call.may(right)))
        .map(tile =>
          node(++id, tile.title, {
            name: tile.right,
            path: tile.right,
            app_path: tile.route,
            app_icon: tile.icon,
            marking: tile.marking ?? '',
            is_approval: needsApproval(tile.marking),
          }),
        )
      return own.length ? node(++id, path, { name: path, path, children: own }) : []
    })
    return children.length ? node(++id, group.title, { children }) : []
  })
}
const permissions = (call: Call) =>
  [...new Set(['allDel', ...tiles.flatMap(tile => tile.buttons)])]
    .filter(right => call.may(right))
    .map((name, index) => node(index + 1, name, { name }))

/** The processes that the user may start, by the groups of the menu. */
const catalogue = (call: Call) =>
  menu
    .map((group, index) => ({
      group: String(index + 1),
      group_name: group.title,
      info: tiles
        .filter(tile => tile.group === group && needsApproval(tile.marking))
        .flatMap(tile => {
          const kind = kinds.get(tile.marking ?? '')
          return kind && call.may(kind.rights.add)
            ? {
                id: kind.marking,
                name: kind.name,
                type: kind.marking,
                marking_path: { app_path: tile.route },
              }
            : []
        }),
    }))
    .filter(({ info }) => info.length)

export const settingCalls: Answers = {
  '/system/setting/versions': () => ({ app_address: '' }),
  '/system/menu/list': call => ({
    pc: String(call.body.structure) === '1' ? permissions(call) : modules(call),
  }),
  '/system/table_setting/get_set': call => {
    const kind = kinds.get(String(call.body.marking))
    return kind ? searchFields(kind).map((field, index) => searchEntry(call, kind.marking, field, index)) : []
  },
  '/system/form_setting/get_from_set': call => ({
    custom_set: (kinds.get(String(call.body.marking))?.form ?? []).map((field, index) =>
      formEntry(call, field, index),
    ),
  }),
  '/system/organize/firm': call => branches(call.all('firm')),
  '/system/organize/department': call => {
    const firm = Number(call.body.firm_id)
    return branches(call.all('department').filter(({ firm_id }) => !firm || Number(firm_id) === firm))
  },
  '/system/approve/type': call => {
    const kind = kinds.get(call.id)
    if (!kind?.approvers.length) return { node_list: [] }
    return {
      node_list: setUp(call, kind).map(({ approve_name, users }) => ({
        approve_name,
        admin_info: people(call, users),
      })),
      notify_info: { approve_name: '抄送人', admin_info: people(call, notified(call)) },
    }
  },
  '/system/approve/list': call => ({ list: catalogue(call) }),
}
