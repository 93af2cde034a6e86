/**
 * Loads once, and again only after a failure. The browser draws a picture before it gives out even a module that is
 * there already.
 */
export function loadOnce<T>(load: () => Promise<T>) {
  let loading: Promise<T> | undefined
  return () => {
    loading ??= load().catch(failure => {
      loading = undefined
      throw failure
    })
    return loading
  }
}
