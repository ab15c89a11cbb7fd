import { useMemo } from 'react'
import { joinClassNames } from '../../../core/components/joinClassNames.ts'
import { normalizeGuideHtml } from '../../../model/guide/guideHtml.ts'
import type { GuideHtmlOptions } from '../../../model/guide/sanitize.ts'
import './guideText.css'
import './guideBlocks.css'
import './guideIcons.css'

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
  return html ? <NormalizedGuideView {...{ html, className }} /> : null
}

/** Only for markup that the sanitiser has written. */
export function NormalizedGuideView({
  html,
  className,
}: {
  readonly html: string
  readonly className?: string
}) {
  const fitting = useMemo(() => fitIntoPage(html), [html])
  return (
    <div
      className={joinClassNames('guide-markup-content', className)}
      // biome-ignore lint/security/noDangerouslySetInnerHtml: written anew by the sanitiser
      dangerouslySetInnerHTML={{ __html: fitting }}
    />
  )
}

/** Wide tables scroll in a frame, and the page has its one first heading already. */
function fitIntoPage(normalized: string): string {
  // Brackets in texts and values are escaped, so these can only be tags.
  return normalized
    .replaceAll('<table>', '<div class="guide-table-frame"><table>')
    .replaceAll('</table>', '</table></div>')
    .replaceAll('<h1', '<h1 aria-level="2"')
}
