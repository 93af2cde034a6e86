import type { EChartsCoreOption } from 'echarts/core'
import { money } from '@/utils/money'

export interface Series {
  name: string
  /** One number for each category. */
  data: readonly number[]
}

export const colors = [
  '#1890FF',
  '#91CB74',
  '#FAC858',
  '#EE6666',
  '#73C0DE',
  '#3CA272',
  '#FC8452',
  '#9A60B4',
  '#ea7ccc',
]

/** Shortens large amounts on the axis, to leave room for the chart. */
function short(value: number) {
  const size = Math.abs(value)
  if (size >= 1e8) return `${value / 1e8}亿`
  return size >= 1e4 ? `${value / 1e4}万` : String(value)
}

interface Look {
  /** The width of the whole chart. */
  width: number
  color: readonly string[]
  legend: 'above' | 'below' | false
  /** How many categories are visible at a time. */
  visible: number
  /** The index of the category at the right edge when the chart opens. Default: the first ones are visible. */
  until?: number | undefined
  /** The numbers are counts, not yuan. */
  counts?: boolean | undefined
}

/** The approximate width of a text in the font size of the labels. */
export const widthOf = (text: string) =>
  [...text].reduce((width, letter) => width + (letter > '\u2000' ? 12 : 6.7), 0)

/** The height of a legend, whose names wrap to further rows if they don't fit. */
export function legendHeight(names: readonly string[], width: number) {
  let rows = 1
  let row = 0
  for (const name of names) {
    const item = widthOf(name) + 34
    if (row && row + item > width) rows++
    row = row && row + item <= width ? row + item : item
  }
  return rows * 22 + 4
}

/** Breaks a name into as few lines as the width allows, all of about the same length. */
function inLines(name: string, room: number) {
  const lines = Math.ceil(widthOf(name) / room)
  const length = Math.ceil(name.length / lines)
  return Array.from({ length: lines }, (_, line) => name.slice(line * length, (line + 1) * length)).join('\n')
}

/** Axes and legend of a chart over categories. If not all of them fit, the user can drag it sideways. */
export function overCategories(
  categories: readonly string[],
  series: readonly Series[],
  { width, color, legend, visible, until = 0, counts }: Look,
): EChartsCoreOption {
  const scrolls = categories.length > visible
  // The place of a category on the whole axis, in percent.
  const place = (category: number) => (category / (categories.length - 1)) * 100
  const end = Math.max(until, visible - 1)
  const portion = { start: place(end - visible + 1), end: place(end), zoomLock: true }
  const names = series.map(({ name }) => name)
  const below = legend === 'below' ? legendHeight(names, width) : 0
  const room = (width - 64) / Math.min(Math.ceil(visible), categories.length) - 4
  const fontSize = room < 48 ? 10 : 12
  return {
    color: [...color],
    legend: {
      show: !!legend,
      ...(legend === 'above' ? { top: 10, right: 12 } : { bottom: 0 }),
      icon: 'roundRect',
      itemWidth: 10,
      itemHeight: 8,
      itemGap: 8,
    },
    grid: {
      top: legend === 'above' ? 46 : 24,
      right: 12,
      bottom: (scrolls ? 14 : 4) + below,
      left: 4,
      outerBoundsMode: 'same',
    },
    xAxis: {
      type: 'category',
      data: categories,
      axisTick: { show: false },
      axisLabel: {
        interval: 0,
        fontSize,
        lineHeight: 14,
        formatter: (name: string) => inLines(name, (room * 12) / fontSize),
      },
    },
    yAxis: {
      type: 'value',
      minInterval: 1,
      min: (range: { min: number }) => Math.min(0, range.min),
      axisLabel: { formatter: short },
    },
    tooltip: { trigger: 'axis', confine: true, valueFormatter: counts ? String : money },
    dataZoom: scrolls && [
      { type: 'inside', ...portion, zoomOnMouseWheel: false, preventDefaultMouseMove: false },
      {
        type: 'slider',
        ...portion,
        bottom: below + 2,
        height: 6,
        showDetail: false,
        showDataShadow: false,
        brushSelect: false,
        handleSize: 0,
        moveHandleSize: 0,
        borderColor: 'transparent',
        backgroundColor: '#eef0f4',
        fillerColor: '#c9ced6',
      },
    ],
  }
}
