/** Settles once the browser has nothing more urgent to do, at the latest after a moment. */
export const idle = () =>
  new Promise(done => window.requestIdleCallback?.(done, { timeout: 300 }) ?? setTimeout(done, 50))

/** Runs once the page shows what has changed. A slow phone draws that late, and only then passes on the next tap. */
export const whenDrawn = (action: () => void) => requestAnimationFrame(() => setTimeout(action))
