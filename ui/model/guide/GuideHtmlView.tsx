import { useMemo } from 'react'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { normalizeGuideHtml } from './guideHtml.ts'
import type { GuideHtmlOptions } from './sanitize.ts'

interface GuideHtmlViewProps extends GuideHtmlOptions {
  readonly content: string | null | undefined
  readonly className?: string
}

/** A guide as readers see it; nothing for an empty one. */
export function GuideHtmlView({
  content,
  className,
  allowTables = false,
  allowStructuredBlocks = false,
}: GuideHtmlViewProps) {
  const html = useMemo(
    () => normalizeGuideHtml(content, { allowTables, allowStructuredBlocks }),
    [content, allowTables, allowStructuredBlocks],
  )
  if (!html) return null
  return (
    <div
      className={joinClassNames('guide-markup-content', className)}
      // biome-ignore lint/security/noDangerouslySetInnerHtml: written anew by the sanitiser
      dangerouslySetInnerHTML={{ __html: html }}
    />
  )
}
