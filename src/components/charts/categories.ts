import type { EChartsCoreOption } from 'echarts/core'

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

/** Large amounts would leave no room for what they label. */
export function short(value: number) {
  const size = Math.abs(value)
  if (size >= 1e8) return `${value / 1e8}亿`
  return size >= 1e4 ? `${value / 1e4}万` : String(value)
}

/** Axes and legend of a chart over categories. More than fit are reached by dragging it sideways. */
export function overCategories(
  categories: readonly string[],
  {
    color,
    legend,
    visible,
  }: { color: readonly string[]; legend: 'above' | 'below' | false; visible: number },
): EChartsCoreOption {
  const scrolls = categories.length > visible
  // The part in sight ends with a category, the whole axis with the last one.
  const portion = { start: 0, end: ((visible - 1) / (categories.length - 1)) * 100, zoomLock: true }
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
      bottom: (scrolls ? 14 : 4) + (legend === 'below' ? 26 : 0),
      left: 4,
      outerBoundsMode: 'same',
    },
    xAxis: {
      type: 'category',
      data: categories,
      axisTick: { show: false },
      axisLabel: {
        interval: 0,
        width: 300 / Math.min(visible, categories.length),
        overflow: scrolls ? 'truncate' : 'break',
      },
    },
    yAxis: {
      type: 'value',
      minInterval: 1,
      min: (range: { min: number }) => Math.min(0, range.min),
      axisLabel: { formatter: short },
    },
    tooltip: { trigger: 'axis', confine: true },
    dataZoom: scrolls && [
      { type: 'inside', ...portion, zoomOnMouseWheel: false, preventDefaultMouseMove: false },
      {
        type: 'slider',
        ...portion,
        bottom: legend === 'below' ? 28 : 2,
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
