export interface Tool {
  label: string
  /** The icon: the path of a 24 × 24 SVG. */
  lines: string
  /** The format that a tap applies to the text. Tools without one have an `action`. */
  format?: string
  value?: string | number
  /** When the button is highlighted: if the format has "any" value, or "never". Default: if it has this `value`. */
  lit?: 'any' | 'never'
  action?: 'date' | 'undo' | 'redo' | 'divider' | 'image' | 'clear'
}

export const alignTools: Tool[] = [
  { label: '左对齐', format: 'align', value: 'left', lines: 'M4 6h16M4 10h10M4 14h16M4 18h10' },
  { label: '居中对齐', format: 'align', value: 'center', lines: 'M4 6h16M7 10h10M4 14h16M7 18h10' },
  { label: '右对齐', format: 'align', value: 'right', lines: 'M4 6h16M10 10h10M4 14h16M10 18h10' },
]

/** The buttons above the editor, in their order. */
export const tools: Tool[] = [
  {
    label: '加粗',
    format: 'bold',
    lines: 'M7 5h6a3.5 3.5 0 0 1 0 7H7zM7 12h7a3.5 3.5 0 0 1 0 7H7z',
  },
  { label: '斜体', format: 'italic', lines: 'M10 5h7M7 19h7M14 5l-4 14' },
  { label: '下划线', format: 'underline', lines: 'M7 4v7a5 5 0 0 0 10 0V4M5 20h14' },
  {
    label: '删除线',
    format: 'strike',
    lines: 'M4 12h16M16 8c0-4-8-4-8 0 0 2 2 3 4 4s4 2 4 4c0 4-8 4-8 0',
  },
  ...alignTools,
  { label: '两端对齐', format: 'align', value: 'justify', lines: 'M4 6h16M4 10h16M4 14h16M4 18h16' },
  {
    label: '行高',
    format: 'lineHeight',
    value: '2',
    lit: 'any',
    lines: 'M12 6h8M12 12h8M12 18h8M6 5v14M3 8l3-3 3 3M3 16l3 3 3-3',
  },
  {
    label: '字间距',
    format: 'letterSpacing',
    value: '2em',
    lit: 'any',
    lines: 'M8 13l4-9 4 9M9.5 10h5M4 19h16M6.5 16.5L4 19l2.5 2.5M17.5 16.5L20 19l-2.5 2.5',
  },
  { label: '文字颜色', format: 'color', value: '#0000ff', lines: 'M7 15l5-11 5 11M9 11h6' },
  {
    label: '背景颜色',
    format: 'backgroundColor',
    value: '#00ff00',
    lines: 'M4 3h16v13H4zM8.5 13.5l3.5-8 3.5 8M10 10.5h4',
  },
  { label: '插入日期', action: 'date', lines: 'M4 6h16v14H4zM4 10h16M8 3v4M16 3v4' },
  {
    label: '待办列表',
    format: 'list',
    value: 'check',
    lit: 'never',
    lines: 'M4 7l2 2 3-4M4 17l2 2 3-4M12 7h8M12 17h8',
  },
  {
    label: '有序列表',
    format: 'list',
    value: 'ordered',
    lines: 'M10 6h10M10 12h10M10 18h10M4 5l1.5-1v5M4 15.5h2.5L4 19.5h2.5',
  },
  {
    label: '无序列表',
    format: 'list',
    value: 'bullet',
    lines: 'M10 6h10M10 12h10M10 18h10M5 6h.01M5 12h.01M5 18h.01',
  },
  { label: '撤销', action: 'undo', lines: 'M8 5L4 9l4 4M4 9h10a5 5 0 0 1 0 10H8' },
  { label: '重做', action: 'redo', lines: 'M16 5l4 4-4 4M20 9H10a5 5 0 0 0 0 10h6' },
  {
    label: '减少缩进',
    format: 'indent',
    value: '-1',
    lit: 'never',
    lines: 'M4 5h16M11 10h9M11 14h9M4 19h16M7 9.5L4 12l3 2.5',
  },
  {
    label: '增加缩进',
    format: 'indent',
    value: '+1',
    lit: 'never',
    lines: 'M4 5h16M11 10h9M11 14h9M4 19h16M4 9.5L7 12l-3 2.5',
  },
  { label: '分割线', action: 'divider', lines: 'M4 12h16M12 3v5M10 6l2 2 2-2M12 21v-5M10 18l2-2 2 2' },
  { label: '插入图片', action: 'image', lines: 'M4 5h16v14H4zM4 16l5-5 4 4 3-3 4 4M15.5 9h.01' },
  { label: '标题', format: 'header', value: 1, lines: 'M5 6v12M13 6v12M5 12h8M17 10l2-1.5V18' },
  {
    label: '下标',
    format: 'script',
    value: 'sub',
    lines: 'M5 5l8 10M13 5L5 15M16.5 16a1.7 1.7 0 1 1 3 1l-3 4H20',
  },
  {
    label: '上标',
    format: 'script',
    value: 'super',
    lines: 'M5 9l8 10M13 9L5 19M16.5 4a1.7 1.7 0 1 1 3 1l-3 4H20',
  },
  { label: '清空', action: 'clear', lines: 'M4 7h16M9 7V4h6v3M6 7l1 13h10l1-13M10 11v5M14 11v5' },
  {
    label: '从右到左',
    format: 'direction',
    value: 'rtl',
    lines: 'M13 4v11M17 4v11M19 4h-8a3.5 3.5 0 0 0 0 7h2M20 19H5M8 16l-3 3 3 3',
  },
]
