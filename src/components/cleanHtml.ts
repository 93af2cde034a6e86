import createPurifier from 'dompurify'

/*
 * Rich texts come from other people. What stays of them can't run scripts, ask for a password or change how the
 * page around them looks; links lead to the web only, and out of the app.
 */
const purifier = createPurifier(window)
purifier.addHook('afterSanitizeAttributes', element => {
  // Those of the editor. Others could pass for the app's own, which it styles, or taps when the user goes back.
  for (const name of [...element.classList]) if (!name.startsWith('ql-')) element.classList.remove(name)
  // Its readers lack the styles of the editor.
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
