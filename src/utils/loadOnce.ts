/** Calls `load` once, and again only after a failure. Importing a loaded module again would cost the page a frame. */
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
