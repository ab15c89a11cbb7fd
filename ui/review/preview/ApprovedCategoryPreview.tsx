import type { CategoryVersionDetail } from '../../../contract/api/categories.ts'
import type { CategoryDraftDetail } from '../../../contract/api/drafts.ts'
import { Badge } from '../../core/components/Badge.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { HeaderRowsDiff } from '../../editors/comparison/DiffTables.tsx'
import { GuideContentDiff } from '../../editors/comparison/GuideContentDiff.tsx'
import {
  DiffChips,
  DiffSection,
  DiffStack,
  DiffTiles,
  DiffTitle,
  DiffValueTile,
} from '../../editors/comparison/marks.tsx'
import { ReviewPreviewSection } from './ReviewPreviewSection.tsx'

interface ApprovedCategoryPreviewProps {
  readonly draft: CategoryDraftDetail
  /** Without one nothing is marked. */
  readonly baseline: CategoryVersionDetail | null
}

export function ApprovedCategoryPreview({ draft, baseline }: ApprovedCategoryPreviewProps) {
  const t = useTranslator()
  const valuesOf = (textOf: (state: CategoryDraftDetail | CategoryVersionDetail) => string) => ({
    value: textOf(draft),
    previousValue: baseline ? textOf(baseline) : undefined,
  })
  return (
    <ReviewPreviewSection
      status={draft.status}
      title={t('승인 후 카테고리 미리보기')}
      description={t('승인하면 카테고리 설정에 반영될 최종 상태입니다.')}
    >
      <DiffStack>
        <DiffChips>
          <Badge tone="accent">
            {t(draft.status === 'REJECTED' ? '반려::state' : '공식 카테고리에 반영')}
          </Badge>
        </DiffChips>
        <DiffTitle {...valuesOf(({ name }) => name)} />
        <DiffTiles>
          <DiffValueTile
            isWide
            label={t('기본 URL')}
            {...valuesOf(({ baseUrl }) => baseUrl || t('없음'))}
          />
          <DiffValueTile
            label={t('상위 카테고리')}
            {...valuesOf(({ parentId }) => (parentId === null ? t('최상위') : `#${parentId}`))}
          />
          <DiffValueTile
            isCount
            label={t('공통 헤더')}
            {...valuesOf(({ headers }) => t('{0}개', { 0: headers.length }))}
          />
        </DiffTiles>
        <DiffSection title={t('카테고리 공통 헤더')}>
          <HeaderRowsDiff
            place="review"
            rows={draft.headers}
            previousRows={baseline?.headers}
            emptyLabel={t('직접 설정한 공통 헤더가 없습니다.')}
          />
        </DiffSection>
        <DiffSection title={t('카테고리 안내문')}>
          <GuideContentDiff
            place="review"
            content={draft.guideContent}
            previousContent={baseline?.guideContent}
            allowTables={false}
            allowStructuredBlocks={false}
            emptyLabel={t('승인 후 표시될 안내문이 없습니다.')}
          />
        </DiffSection>
      </DiffStack>
    </ReviewPreviewSection>
  )
}
