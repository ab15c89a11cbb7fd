import { useMemo } from 'react'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { GUIDE_BODY } from '../../model/guide/guideBody.ts'
import type { GuideHtmlOptions } from '../../model/guide/sanitize.ts'
import { GuideHtmlView, NormalizedGuideView } from '../reading/guide/GuideHtmlView.tsx'
import type { DiffKind } from './alignment.ts'
import { withChangedAddresses } from './changedAddresses.ts'
import { diffClassName } from './diffColours.ts'
import { DIFF_PLACES, type DiffPlace } from './diffPlaces.ts'
import { diffGuideBlocks, type MarkupDiffBlock, splitGuideBlocks } from './guideDiff.ts'
import { diffParts, type PartsDiff } from './guideParts.ts'
import { DiffKindMark } from './marks.tsx'
import { LinesDiff } from './RawTextDiff.tsx'
import type { DiffRow } from './rowDiff.ts'
import './GuideContentDiff.css'

interface GuideContentDiffProps extends GuideHtmlOptions {
  readonly content: string | null
  /** Left out, nothing is marked; null is an empty guide. */
  readonly previousContent?: string | null
  /** Marks a block whose text is the same in other markup. */
  readonly compareFormatting?: boolean
  readonly place?: DiffPlace
  readonly emptyLabel?: string
}

/** A guide in a frame, with its changed paragraphs, lists, tables and blocks marked. */
export function GuideContentDiff({
  content,
  previousContent = content,
  place = 'versions',
  compareFormatting = DIFF_PLACES[place].comparesFormatting,
  emptyLabel,
  allowTables = GUIDE_BODY.allowTables,
  allowStructuredBlocks = GUIDE_BODY.allowStructuredBlocks,
}: GuideContentDiffProps) {
  const t = useTranslator()
  const runs = useMemo(() => {
    const split = (guide: string | null) =>
      splitGuideBlocks(guide, compareFormatting, { allowTables, allowStructuredBlocks })
    const blocks = split(content)
    const previous = previousContent === content ? blocks : split(previousContent)
    return toRuns(diffGuideBlocks(previous, blocks), compareFormatting)
  }, [content, previousContent, compareFormatting, allowTables, allowStructuredBlocks])

  return (
    <div className="review-guide">
      {runs.length === 0 && <p>{emptyLabel ?? t('작성된 본문이 없습니다.')}</p>}
      {runs.map((run) => {
        switch (run.kind) {
          case 'parts':
            return (
              <div key={run.id} className="review-guide-block has-parts">
                <NormalizedGuideView html={run.html} />
              </div>
            )
          case 'code':
            return <LinesDiff key={run.id} {...run} className="review-guide-code" />
          default:
            return (
              <div
                key={run.id}
                className={joinClassNames('review-guide-block', diffClassName(run.kind))}
              >
                <DiffKindMark {...{ kind: run.kind, place }} />
                <GuideHtmlView content={run.html} {...{ allowTables, allowStructuredBlocks }} />
              </div>
            )
        }
      })}
    </div>
  )
}

/** A changed block, or all that stays between two of them: it is drawn as one text, as it is read. */
interface WholeRun {
  readonly id: string
  readonly kind: DiffKind
  html: string
}

type Run = WholeRun | (PartsDiff & { readonly id: string })

function toRuns(entries: readonly DiffRow<MarkupDiffBlock>[], compareFormatting: boolean): Run[] {
  const runs: Run[] = []
  const drawnInParts = new Set<MarkupDiffBlock>()
  for (const { id, kind, row, counterpart } of entries) {
    if (drawnInParts.has(row)) continue
    const parts =
      kind === 'removed' && counterpart && diffParts(row, counterpart, compareFormatting)
    if (parts) {
      runs.push({ id, ...parts })
      drawnInParts.add(counterpart)
      continue
    }
    const last = runs.at(-1)
    const html = withChangedAddresses(row.html, counterpart?.html)
    if (kind === 'unchanged' && last?.kind === kind) last.html += html
    else runs.push({ id, kind, html })
  }
  return runs
}
