/*
 * Derives from a link's metadata the brand name, whether there is branding at all, and the page
 * head, whose title and description use that same brand name.
 */
import type { PublicShareLinkMeta } from '../../contract/api/links.ts'
import { translate } from '../../ui/core/language/translate.ts'
import { NOINDEX_ROBOTS, type PageHead } from '../head/pageHead.ts'

/**
 * A name of spaces counts as none: "  " trims to "" and gives way to workspaceName, while " Docs "
 * becomes "Docs".
 */
export function brandNameOf({ brandingName, workspaceName }: PublicShareLinkMeta): string {
  return brandingName?.trim() || workspaceName
}

export function hasCustomBranding(meta: PublicShareLinkMeta): boolean {
  return Boolean(meta.brandingLogoDataUrl || meta.brandingName?.trim() || meta.hideQuorvaneBranding)
}

/**
 * imagePath is null with an own logo or hidden branding, and undefined otherwise. A custom name
 * alone leaves it undefined, so this is a narrower test than hasCustomBranding.
 */
export function linkHead(meta: PublicShareLinkMeta): PageHead {
  const siteName = brandNameOf(meta)
  return {
    title: `${meta.label} | ${siteName}`,
    description: translate('{0}에서 공유한 API 문서입니다.', { 0: siteName }),
    robots: NOINDEX_ROBOTS,
    siteName,
    imagePath: meta.brandingLogoDataUrl || meta.hideQuorvaneBranding ? null : undefined,
  }
}
