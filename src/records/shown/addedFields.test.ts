import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { createApp, h, ref } from 'vue'
import { requestApi } from '@/api'
import { decodeFormValues, encodeFormValues, normalizeFormFields } from '@/forms/pipeline'
import type { Values } from '@/forms/types'
import { readRecord } from '../form/values'
import type { AnyRecord } from '../record'
import RecordFields from './RecordFields.vue'

vi.mock('@/api', async original => ({ ...(await original<object>()), requestApi: vi.fn() }))
const people: AnyRecord = { 8: '高伟', 9: '罗军' }
beforeEach(() => {
  setActivePinia(createPinia())
  vi.mocked(requestApi).mockImplementation(async ({ url }) => {
    const [id = ''] = /\d+$/.exec(url) ?? []
    if (!people[id]) throw { code: 0, msg: '没有查看权限' }
    return { code: 200, msg: '', data: { username: people[id] } }
  })
})

/** The fields as the server describes them: JSON inside the JSON, labels that look like codes. */
const settings = (kind: string, more: object = {}) =>
  normalizeFormFields([
    { name: 'site', title: '现场(元)', _fc_drag_tag: kind, can_deleted: 1, props: '{}', ...more },
    { name: 'site_name', title: '名称', _fc_drag_tag: 'input', can_deleted: 1, props: '{}' },
    { name: 'x_money', title: '编号', _fc_drag_tag: 'input', can_deleted: 1, props: '{}' },
  ])

const floors = '[{"label":"3","value":1},{"label":"1","value":2},{"label":"2","value":3}]'
const tree = '[{"label":"江苏","value":1,"children":[{"label":"南京","value":2}]}]'
const photo = { id: 5, filename: '现场.jpg' }

/** The stored value, the text that the user reads, and a change with the value that is stored then. */
const kinds: [kind: string, kept: string, read: string, change: [unknown, string], more?: object][] = [
  ['input', '007', '007', ['3E2', '3E2']],
  ['textarea', 'true', 'true', ['null', 'null']],
  ['inputNumber', '12.5', '12.50', ['-3', '-3']],
  ['radio', '1', '1', ['3', '3'], { options: floors }],
  ['select', '2', '2', ['1', '1'], { options: floors }],
  ['checkbox', '1,2', '1,2', [['3'], '3'], { options: floors }],
  ['switch', '开启', '开启', ['关闭', '关闭']],
  [
    'dateRange',
    '2026-03-01~2026-03-05',
    '2026-03-01 至 2026-03-05',
    ['2026-04-01,2026-04-02', '2026-04-01~2026-04-02'],
  ],
  ['dateYear', '2026', '2026', ['2027', '2027']],
  ['elTreeSelect', '2', '南京', ['江苏', '江苏'], { options: tree }],
  ['elTreeSelect', '江苏', '江苏', ['2', '2'], { options: tree }],
  ['userNameSelect', '8,9', '高伟,罗军', ['9', '9']],
  ['userNameSelect', '8,7', '2人', ['', '']],
  ['CustomFileUpload', '5,9', '附件1附件2', [[photo], '5']],
  ['upload', '[{"id":5,"filename":"现场.jpg"}]', '现场.jpg', [[], '[]']],
  ['CustomImageUpload', '5', '已上传，暂时无法查看', ['', '']],
  ['fcEditor', '<p>1</p>', '1', ['', '']],
  ['rate', '4', '4', ['', '']],
]

test.each(kinds)('a %s with the value %s is shown as %s', async (kind, kept, read, _, more) => {
  const host = document.createElement('div')
  const record = { site: kept, site_name: '3E2', x_money: '0042' }
  createApp(() => h(RecordFields, { record, fields: settings(kind, more) })).mount(host)
  await vi.waitFor(() => expect(host.textContent?.replace(/暂时无法查看(?=附件|$)/g, '')).toContain(read))
  const texts = [...host.querySelectorAll('dd')].map(text => text.textContent?.trim())
  expect(texts.slice(-2)).toEqual(['3E2', '0042'])
})

test.each(kinds)(
  'a %s with the value %s is saved unchanged until somebody edits it',
  async (kind, kept, _, [change, then], more) => {
    const record = { site: kept, site_name: '3E2', x_money: '0042' }
    const fields = ref(settings(kind, more)).value
    const values: Values = Object.fromEntries(fields.map(({ name, value }) => [name, value]))
    readRecord(fields, values, record)
    decodeFormValues(fields, values)
    expect(encodeFormValues(fields, values)).toEqual(record)
    values.site = change
    expect(encodeFormValues(fields, values)).toEqual({ ...record, site: then })
  },
)
