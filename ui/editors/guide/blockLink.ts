import { isValidLinkUrl, normalizeLinkUrl } from '../richText/linkUrl.ts'
import type { BlockLink } from './blocks.ts'

/** What becomes of the two link fields of a block when it is stored. */
export type LinkOutcome =
  | { readonly kind: 'link'; readonly url: string; readonly label: string }
  | { readonly kind: 'none' | 'missing-url' | 'invalid-url' }

export function linkOutcome({ linkLabel, linkUrl }: BlockLink): LinkOutcome {
  const label = linkLabel.trim()
  const typed = linkUrl.trim()
  // Whoever types an address passes through its bare scheme: that is no mistake yet.
  if (/^(?:https?:\/\/)?$/i.test(typed)) return { kind: label ? 'missing-url' : 'none' }
  const url = normalizeLinkUrl(typed)
  return isValidLinkUrl(url)
    ? { kind: 'link', url, label: label || typed }
    : { kind: 'invalid-url' }
}
