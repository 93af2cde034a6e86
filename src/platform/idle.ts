/** Settles once the browser has nothing more urgent to do, at the latest after a moment. */
export const idle = () =>
  new Promise(done => window.requestIdleCallback?.(done, { timeout: 300 }) ?? setTimeout(done, 50))
