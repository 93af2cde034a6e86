import createPurifier from 'dompurify'

/*
 * Rich texts are written by other users, so their HTML is sanitized: it can't run scripts, ask for a password or change
 * the look of the page. Links can only lead to web pages, and open outside the app.
 */
const purifier = createPurifier(window)
purifier.addHook('afterSanitizeAttributes', element => {
  // Keep only the editor's classes. The app might style others, or take them for an overlay to close on "back".
  for (const name of [...element.classList]) if (!name.startsWith('ql-')) element.classList.remove(name)
  // Align the text inline: the editor's stylesheet isn't loaded where texts are only shown.
  const [, align] = /ql-align-(\w+)/.exec(element.className) ?? []
  if (align) (element as HTMLElement).style.textAlign ||= align
  if (element.tagName !== 'A') return
  if (/^https?:\/\//i.test(element.getAttribute('href') ?? '')) {
    element.setAttribute('target', '_blank')
    element.setAttribute('rel', 'noopener noreferrer')
  } else {
    element.removeAttribute('href')
  }
})

export const cleanHtml = (html: string) =>
  purifier.sanitize(html, {
    USE_PROFILES: { html: true },
    FORBID_TAGS: ['style', 'form', 'input', 'button', 'select', 'textarea'],
    FORBID_ATTR: ['id', 'name'],
    ALLOW_DATA_ATTR: false,
    ADD_ATTR: ['data-list'],
  })
