import { expect, test } from 'vitest'
import { createApp, h, nextTick, ref } from 'vue'
import GlobalTable, { type TableColumn } from './GlobalTable.vue'

interface Line {
  id: number
  name: string
  status: number
  index?: string
}

/** The texts of the cells, row by row. */
function cellsOf(columns: TableColumn<Line>[], lines: Line[], listeners = {}) {
  const host = document.createElement('div')
  createApp(() =>
    h(
      GlobalTable<Line>,
      { tableData: columns, tableList: lines, ...listeners },
      {
        place: ({ content, index }: { content: Line; index: number }) => `${content.name} in ${index}`,
        operate: ({ scope }: { scope: { rowIndex: number } }) => `删除${scope.rowIndex}`,
      },
    ),
  ).mount(host)
  const cells = [...host.querySelectorAll('tbody tr')].map(row =>
    [...row.children].map(cell => cell.textContent),
  )
  return { cells, host }
}

test('cells show what their column declares', () => {
  const columns: TableColumn<Line>[] = [
    { label: '序号', props: 'index' },
    { label: '字段', props: 'status' },
    { label: '文字', props: 'status', mapValue: { 0: '草稿', 1: '通过' } },
    { label: '算出', props: 'status', callback: line => `<${line.name}>` },
    { label: '链接', props: 'status', operate: true, operateLabel: '查看' },
    { label: '插槽', slot: true, slotname: 'place' },
    { label: '删除', delete: true },
  ]
  const lines = [
    { id: 7, name: '甲', status: 0 },
    { id: 8, name: '乙', status: 1 },
    { id: 9, name: '合计', status: 1, index: '' },
  ]
  expect(cellsOf(columns, lines).cells).toEqual([
    ['1', '0', '草稿', '<甲>', '', '甲 in 5', '删除0'],
    ['2', '1', '通过', '<乙>', '查看', '乙 in 5', '删除1'],
    ['', '1', '通过', '<合计>', '查看', '合计 in 5', '删除2'],
  ])
})

test('new rows replace the old ones, even if they share an id', async () => {
  const [first, ...others] = ['甲', '乙', '丙'].map((name, status) => ({ id: 3, name, status }))
  const lines = ref([first, ...others])
  const host = document.createElement('div')
  createApp(() =>
    h(GlobalTable<Line>, { tableData: [{ label: '名称', props: 'name' }], tableList: lines.value as Line[] }),
  ).mount(host)
  lines.value = others
  await nextTick()
  expect([...host.querySelectorAll('td')].map(cell => cell.textContent)).toEqual(['乙', '丙'])
})

test('a tap on a link is not a tap on its row', () => {
  const heard: unknown[] = []
  const { host } = cellsOf(
    [{ label: '链接', props: 'status', operate: true, operateLabel: '查看' }],
    [{ id: 7, name: '甲', status: 1 }],
    {
      onRowClick: (line: Line, index: number) => heard.push(['row', line.id, index]),
      onOperateClick: (line: Line) => heard.push(['link', line.id]),
    },
  )
  host.querySelector('button')?.click()
  host.querySelector('td')?.click()
  expect(heard).toEqual([
    ['link', 7],
    ['row', 7, 0],
  ])
})
