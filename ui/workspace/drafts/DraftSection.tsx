import { ChevronRight } from 'lucide-react'
import { type ReactElement, useLayoutEffect, useState } from 'react'
import { AnimatedCollapse } from '../../core/components/AnimatedCollapse.tsx'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { Tree } from '../../core/components/Tree.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { DraftKind } from '../page/pageState.ts'

interface DraftSectionProps {
  readonly kind: DraftKind
  readonly rows: readonly ReactElement[]
  /** Names the filter and search in force; each other one opens the section. */
  readonly narrowing: string | null
  /** Names the opened draft, if it is of this kind; each other one opens the section. */
  readonly reveal: string | null
}

const TEXTS = {
  'document-draft': {
    heading: '문서',
    counted: '문서 수정본 {0}개',
    list: '문서 수정본 목록',
    noMatch: '조건에 맞는 문서 수정본이 없습니다.',
    none: '진행 중인 수정본이 없습니다.',
    howToBegin: 'API 문서에서 새 문서를 작성하거나 공식 문서를 선택해 수정 시작을 눌러보세요.',
  },
  'category-draft': {
    heading: '카테고리::many',
    counted: '카테고리 수정본 {0}개',
    list: '카테고리 수정본 목록',
    noMatch: '조건에 맞는 카테고리 수정본이 없습니다.',
    none: '진행 중인 카테고리 수정본이 없습니다.',
    howToBegin: '카테고리 작업공간에서 수정 시작을 눌러보세요.',
  },
} as const

export function DraftSection({ kind, rows, narrowing, reveal }: DraftSectionProps) {
  const t = useTranslator()
  const texts = TEXTS[kind]
  // Only a press moves the section.
  const [pressedTo, setPressedTo] = useState<'open' | 'closed' | null>(null)
  const isOpen = pressedTo !== 'closed'
  useLayoutEffect(() => {
    if (narrowing !== null) setPressedTo(null)
  }, [narrowing])
  useLayoutEffect(() => {
    if (reveal !== null) setPressedTo(null)
  }, [reveal])

  return (
    <section>
      <button
        type="button"
        className="docs-draft-heading"
        aria-label={t(texts.counted, { 0: rows.length })}
        aria-expanded={isOpen}
        onClick={() => setPressedTo(isOpen ? 'closed' : 'open')}
      >
        <ChevronRight className="ui-disclosure-icon" data-open={isOpen} />
        {t(texts.heading)}
        <span className="docs-draft-count">{rows.length}</span>
      </button>
      <AnimatedCollapse open={isOpen} instant={pressedTo === null}>
        {rows.length > 0 ? (
          <Tree label={t(texts.list)} shownCount={rows.length} className="docs-draft-rows">
            {rows}
          </Tree>
        ) : (
          <EmptyState title={t(narrowing === null ? texts.none : texts.noMatch)}>
            {t(narrowing === null ? texts.howToBegin : '검색어나 상태 필터를 바꿔보세요.')}
          </EmptyState>
        )}
      </AnimatedCollapse>
    </section>
  )
}
