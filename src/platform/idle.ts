/** Resolves when the browser is idle, after 300 ms at the latest. */
export const idle = () =>
  new Promise(done => window.requestIdleCallback?.(done, { timeout: 300 }) ?? setTimeout(done, 50))

/** Runs `action` once the latest changes are painted. Slow phones paint late, and only then deliver the next tap. */
export const whenDrawn = (action: () => void) => requestAnimationFrame(() => setTimeout(action))
