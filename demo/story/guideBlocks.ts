/** Blocks of a guide in the form in which the block editor stores them. Texts are HTML. */

export function section(title: string, description: string): string {
  return block('section', `<h2>${title}</h2><p data-text-role="description">${description}</p>`)
}

export function summaryCards(
  ...cards: readonly (readonly [icon: string, title: string, text: string])[]
): string {
  const html = cards.map(
    ([icon, title, text]) =>
      `<div data-text-card="summary" data-text-icon="${icon}">${iconMark(icon)}<h3>${title}</h3><p>${text}</p></div>`,
  )
  return block('summary-cards', html.join(''))
}

export function steps(
  ...cards: readonly (readonly [title: string, text: string, tag?: string])[]
): string {
  const html = cards.map(([title, text, tag], index) => {
    const body = `<h3>${title}</h3>${tag ? mark('tag', tag) : ''}<p>${text}</p>`
    return `<div data-text-card="step">${mark('index', `${index + 1}`)}<div data-text-role="body">${body}</div></div>`
  })
  return block('steps', html.join(''), ' data-text-layout="horizontal"')
}

export function callout(tone: 'warning' | 'production', title: string, text: string): string {
  const icon = iconMark(tone === 'warning' ? 'shield' : 'check')
  const header = `<div data-text-role="callout-header">${icon}<h3>${title}</h3>${mark('status', '필수')}</div>`
  return block('callout', `${header}<p>${text}</p>`, ` data-text-tone="${tone}"`)
}

export function codeUrl(title: string, url: string, text?: string): string {
  return block(
    'code-url',
    `<h3>${title}</h3>${text ? `<p>${text}</p>` : ''}<pre>${code(url)}</pre>`,
  )
}

export function table(head: readonly string[], ...rows: readonly (readonly string[])[]): string {
  const row = (tag: 'th' | 'td', cells: readonly string[]) =>
    `<tr>${cells.map((cell) => `<${tag}><p>${cell}</p></${tag}>`).join('')}</tr>`
  const html = row('th', head) + rows.map((cells) => row('td', cells)).join('')
  return block('table', `<div data-text-role="rich"><table><tbody>${html}</tbody></table></div>`)
}

export function code(text: string): string {
  return `<code>${text}</code>`
}

function block(kind: string, html: string, attributes = ''): string {
  return `<section data-text-block="${kind}"${attributes}>${html}</section>`
}

function mark(role: string, text: string): string {
  return `<span data-text-role="${role}">${text}</span>`
}

function iconMark(icon: string): string {
  return `<span data-text-role="icon" data-text-icon="${icon}">✦</span>`
}
