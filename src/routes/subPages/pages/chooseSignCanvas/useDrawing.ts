import { onMounted, onUnmounted, type Ref } from 'vue'

interface Point {
  x: number
  y: number
}

/** Lets the user draw on a canvas. `toPoint` converts the position of a pointer event to canvas coordinates. */
export function useDrawing(
  canvas: Readonly<Ref<HTMLCanvasElement | null>>,
  toPoint: (event: PointerEvent, canvas: HTMLCanvasElement) => Point,
) {
  let pen: CanvasRenderingContext2D
  let strokes: Point[][] = []
  let drawing = false

  /** Draws curves through the midpoints between the points, which rounds the corners. */
  function draw(stroke: Point[], from = 1) {
    const middle = (index: number) => {
      const a = stroke[Math.max(index - 1, 0)] as Point
      const b = stroke[index] as Point
      return { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 }
    }
    for (let index = from; index < stroke.length; index++) {
      const start = middle(index - 1)
      const turn = stroke[index - 1] as Point
      const end = middle(index)
      pen.beginPath()
      pen.moveTo(start.x, start.y)
      pen.quadraticCurveTo(turn.x, turn.y, end.x, end.y)
      pen.stroke()
    }
  }

  /** Resizes the canvas to its element, for instance after the phone was turned, and redraws all strokes. */
  function paint() {
    const { clientWidth, clientHeight } = canvas.value as HTMLCanvasElement
    const sharpness = window.devicePixelRatio
    Object.assign(canvas.value as HTMLCanvasElement, {
      width: clientWidth * sharpness,
      height: clientHeight * sharpness,
    })
    pen.scale(sharpness, sharpness)
    pen.fillStyle = '#f3f3f3'
    pen.fillRect(0, 0, clientWidth, clientHeight)
    Object.assign(pen, { strokeStyle: '#000', lineWidth: 4, lineCap: 'round', lineJoin: 'round' })
    for (const stroke of strokes) draw(stroke)
  }

  function start(event: PointerEvent) {
    const element = canvas.value as HTMLCanvasElement
    element.setPointerCapture(event.pointerId)
    drawing = true
    strokes.push([toPoint(event, element)])
  }

  function move(event: PointerEvent) {
    const stroke = strokes.at(-1)
    if (!drawing || !stroke) return
    const drawn = stroke.length
    const events = event.getCoalescedEvents?.() ?? []
    for (const step of events.length ? events : [event])
      stroke.push(toPoint(step, canvas.value as HTMLCanvasElement))
    draw(stroke, drawn)
  }

  /** Ends the line. The extra point makes a tap visible as a dot: a line of length 0 isn't drawn. */
  function end() {
    const stroke = strokes.at(-1)
    if (!drawing || !stroke) return
    drawing = false
    const last = stroke.at(-1) as Point
    stroke.push({ x: last.x + 0.1, y: last.y })
    draw(stroke, stroke.length - 1)
  }

  function clear() {
    strokes = []
    paint()
  }

  const watcher = new ResizeObserver(paint)
  onMounted(() => {
    pen = canvas.value?.getContext('2d') as CanvasRenderingContext2D
    watcher.observe(canvas.value as HTMLCanvasElement)
  })
  onUnmounted(() => watcher.disconnect())

  return { start, move, end, clear }
}
