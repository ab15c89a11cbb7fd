import { useMemo } from 'react'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { GUIDE_BODY } from '../../model/guide/guideBody.ts'
import type { GuideHtmlOptions } from '../../model/guide/sanitize.ts'
import { GuideHtmlView } from '../reading/guide/GuideHtmlView.tsx'
import { diffClassName } from './diffColours.ts'
import { DIFF_PLACES, type DiffPlace } from './diffPlaces.ts'
import { splitGuideBlocks } from './guideDiff.ts'
import { DiffKindMark } from './marks.tsx'
import './GuideContentDiff.css'

interface GuideContentDiffProps extends GuideHtmlOptions {
  readonly content: string | null
  /** Left out, nothing is marked; null is an empty guide. */
  readonly previousContent?: string | null
  /** Marks a block whose text is the same in other markup. A review always does. */
  readonly compareFormatting?: boolean
  readonly place?: DiffPlace
  readonly emptyLabel?: string
}

/** A guide in a frame, block by block. */
export function GuideContentDiff({
  content,
  previousContent = content,
  compareFormatting = false,
  place = 'versions',
  emptyLabel,
  allowTables = GUIDE_BODY.allowTables,
  allowStructuredBlocks = GUIDE_BODY.allowStructuredBlocks,
}: GuideContentDiffProps) {
  const t = useTranslator()
  const entries = useMemo(() => {
    const split = (guide: string | null) =>
      splitGuideBlocks(guide, compareFormatting, { allowTables, allowStructuredBlocks })
    const blocks = split(content)
    const previous = previousContent === content ? blocks : split(previousContent)
    return DIFF_PLACES[place].diffBlocks(previous, blocks)
  }, [content, previousContent, compareFormatting, place, allowTables, allowStructuredBlocks])

  return (
    <div className="review-guide">
      {entries.length === 0 && <p>{emptyLabel ?? t('작성된 본문이 없습니다.')}</p>}
      {entries.map(({ id, kind, row }) => (
        <div key={id} className={joinClassNames('review-guide-block', diffClassName(kind))}>
          <DiffKindMark {...{ kind, place }} />
          <GuideHtmlView content={asHtml(row.html)} {...{ allowTables, allowStructuredBlocks }} />
        </div>
      ))}
    </div>
  )
}

/** On its own, a text or an inline element from between two blocks would be read as markdown. */
function asHtml(markup: string): string {
  const isBlock = /^<(?:p|h\d|ul|ol|blockquote|pre|hr|div|section|table)\b/.test(markup)
  return isBlock ? markup : `<p>${markup}</p>`
}
