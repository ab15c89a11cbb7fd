import { parseGuideHtml } from '../../model/guide/parseGuideHtml.ts'

/** The guide markup with the address beside each link that leads elsewhere in the other state: the two would look alike. */
export function withChangedAddresses(html: string, otherHtml: string | undefined): string {
  if (!html.includes('<a ') || !otherHtml?.includes('<a ')) return html
  const [container, other] = [parseGuideHtml(html), parseGuideHtml(otherHtml)]
  if (!container || !other) return html
  const otherAddresses = new Map<string, Set<string>>()
  for (const link of other.querySelectorAll('a')) {
    const namesakes = otherAddresses.get(link.textContent) ?? new Set()
    otherAddresses.set(link.textContent, namesakes.add(addressOf(link)))
  }
  for (const link of container.querySelectorAll('a')) {
    const others = otherAddresses.get(link.textContent)
    if (!others || others.has(addressOf(link))) continue
    const address = container.ownerDocument.createElement('code')
    address.textContent = addressOf(link)
    link.after(' ', address)
  }
  return container.innerHTML
}

function addressOf(link: Element): string {
  return link.getAttribute('href') ?? ''
}
