import { parseGuideHtml } from '../../model/guide/parseGuideHtml.ts'

/** The guide markup with the address beside each link that leads elsewhere in the other state: the two would look alike. */
export function withChangedAddresses(html: string, otherHtml: string | undefined): string {
  if (!html.includes('<a ') || !otherHtml?.includes('<a ')) return html
  const [container, other] = [parseGuideHtml(html), parseGuideHtml(otherHtml)]
  if (!container || !other) return html
  showChangedAddresses(container, other)
  return container.innerHTML
}

/** The same within the first element. */
export function showChangedAddresses(container: Element, other: Element): void {
  const otherLinks = [...other.querySelectorAll('a')]
  const otherAddresses = new Set(otherLinks.map(addressOf))
  const namesakes = new Map<string, Set<string>>()
  for (const link of otherLinks) {
    const addresses = namesakes.get(link.textContent) ?? new Set()
    namesakes.set(link.textContent, addresses.add(addressOf(link)))
  }
  for (const link of container.querySelectorAll('a')) {
    // A link that also has another text is known by nothing but its address.
    const others = namesakes.get(link.textContent) ?? otherAddresses
    if (others.has(addressOf(link)) || addressOf(link) === link.textContent) continue
    const address = container.ownerDocument.createElement('code')
    address.textContent = addressOf(link)
    link.after(' ', address)
  }
}

function addressOf(link: Element): string {
  return link.getAttribute('href') ?? ''
}
