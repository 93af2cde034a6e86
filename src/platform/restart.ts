/**
 * Code that doesn't arrive although the server answers won't arrive later either: a new build has taken its place, or
 * the browser remembers that it failed once. Then the app starts anew at the page that shows.
 */
export async function restartIfServed() {
  const isServed = await fetch(location.pathname, { cache: 'no-store' }).then(
    answer => answer.ok,
    () => false,
  )
  if (isServed) location.reload()
}
