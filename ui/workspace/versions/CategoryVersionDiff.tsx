import { memo } from 'react'
import type { Category, CategoryVersionDetail } from '../../../contract/api/categories.ts'
import { Badge } from '../../core/components/Badge.tsx'
import { translate } from '../../core/language/translate.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { HeaderRowsDiff } from '../../editors/comparison/DiffTables.tsx'
import { GuideContentDiff } from '../../editors/comparison/GuideContentDiff.tsx'
import {
  DiffChips,
  DiffSection,
  DiffStack,
  DiffTiles,
  DiffValueTile,
} from '../../editors/comparison/marks.tsx'
import { haveDifferences } from '../../editors/comparison/rowDiff.ts'
import { diffHeaders } from '../../editors/comparison/rowKinds.ts'
import { isSameGuideHtml } from '../../model/guide/guideHtml.ts'
import './CategoryVersionDiff.css'

interface CategoryVersionDiffProps {
  readonly current: CategoryVersionDetail
  readonly previous: CategoryVersionDetail | null
  /** For the names of the parents. */
  readonly categories: readonly Category[]
}

export const CategoryVersionDiff = memo(function CategoryVersionDiff({
  current,
  previous,
  categories,
}: CategoryVersionDiffProps) {
  const t = useTranslator()
  const valuesOf = (textOf: (version: CategoryVersionDetail) => string) => ({
    value: textOf(current),
    previousValue: previous ? textOf(previous) : undefined,
  })
  const parentLabel = ({ parentId }: CategoryVersionDetail) =>
    parentId === null
      ? t('최상위')
      : (categories.find(({ id }) => id === parentId)?.name ?? t('카테고리 #{0}', { 0: parentId }))

  return (
    <DiffStack>
      {previous ? (
        <DiffChips>
          <Badge tone="accent">
            {t('v{0} → v{1} 변경 비교', { 0: previous.versionNumber, 1: current.versionNumber })}
          </Badge>
          <p className="review-summary">{summarize(previous, current)}</p>
          <Badge tone="removed">{t('삭제 · 이전 값')}</Badge>
          <Badge tone="added">{t('추가 · 변경 값')}</Badge>
        </DiffChips>
      ) : (
        <DiffChips>
          <Badge tone="accent">{t('첫 저장 버전')}</Badge>
        </DiffChips>
      )}
      <DiffTiles label={t('카테고리 설정 변경 비교')}>
        <DiffValueTile isWide label={t('카테고리 이름')} {...valuesOf(({ name }) => name)} />
        <DiffValueTile label={t('상위 카테고리')} {...valuesOf(parentLabel)} />
        <DiffValueTile label={t('정렬 순서')} {...valuesOf(({ sortOrder }) => String(sortOrder))} />
        <DiffValueTile
          isWide
          label={t('기본 URL')}
          {...valuesOf(({ baseUrl }) => baseUrl || t('직접 설정 없음'))}
        />
      </DiffTiles>
      <DiffSection title={t('공통 헤더')} label={t('카테고리 공통 헤더 변경 비교')}>
        <HeaderRowsDiff
          rows={current.headers}
          previousRows={previous?.headers}
          emptyLabel={t('직접 설정한 공통 헤더가 없습니다.')}
        />
      </DiffSection>
      <DiffSection title={t('안내문')} label={t('카테고리 안내문 변경 비교')}>
        <GuideContentDiff
          content={current.guideContent}
          previousContent={previous?.guideContent}
          compareFormatting
          emptyLabel={t('저장된 안내문이 없습니다.')}
        />
      </DiffSection>
    </DiffStack>
  )
})

type Differs = (a: CategoryVersionDetail, b: CategoryVersionDetail) => boolean

const PARTS: readonly (readonly [string, Differs])[] = [
  ['이름', (a, b) => a.name !== b.name],
  ['상위 카테고리', (a, b) => a.parentId !== b.parentId],
  ['정렬 순서', (a, b) => a.sortOrder !== b.sortOrder],
  ['기본 URL', (a, b) => (a.baseUrl ?? '') !== (b.baseUrl ?? '')],
  ['공통 헤더', (a, b) => haveDifferences(diffHeaders(a.headers, b.headers))],
  ['안내문', (a, b) => !isSameGuideHtml(a.guideContent, b.guideContent)],
]

function summarize(previous: CategoryVersionDetail, current: CategoryVersionDetail): string {
  const changed = PARTS.filter(([, differs]) => differs(previous, current))
  if (changed.length === 0) return translate('변경된 내용이 없습니다.')
  return translate('{0} 변경', { 0: changed.map(([name]) => translate(name)).join(' · ') })
}
