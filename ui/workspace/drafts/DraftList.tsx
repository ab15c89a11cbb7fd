import { FilePenLine } from 'lucide-react'
import { useEffect, useEffectEvent, useMemo, useRef } from 'react'
import { SelectField } from '../../core/components/SelectField.tsx'
import { Skeleton } from '../../core/components/Skeleton.tsx'
import { TreeSearchBox } from '../../core/components/TreeSearchBox.tsx'
import { hasSearchTerms } from '../../core/display/searchTerms.ts'
import { useRecentlyAddedKeys } from '../../core/display/useRecentlyAddedKeys.ts'
import { useScrollToCurrent } from '../../core/display/useScrollToCurrent.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { NavigationPane } from '../../core/layout/NavigationPane.tsx'
import { useScreenContext } from '../../core/screens/screenContext.ts'
import { useSearchText } from '../../core/state/useSearchText.ts'
import { useLists } from '../lists/WorkspaceLists.tsx'
import { NavigationFailures } from '../NavigationFailures.tsx'
import type { NavigationInputs } from '../navigationInputs.ts'
import { colleagueOf } from './authors.ts'
import { DraftRow } from './DraftRow.tsx'
import { DraftSection } from './DraftSection.tsx'
import {
  DRAFT_STATUS_FILTERS,
  type DraftStatusFilter,
  draftStatusLabel,
  groupDrafts,
  groupsUnder,
  holdsDraft,
  listedTarget,
  reuseGroups,
  searchDrafts,
} from './draftGroups.ts'
import './DraftList.css'

interface DraftListProps extends NavigationInputs {
  readonly filter: DraftStatusFilter
  readonly onFilterChange: (filter: DraftStatusFilter) => void
}

const SECTIONS = ['document-draft', 'category-draft'] as const

/** The pane with the open changes of a team: one entry for each changed document or category. */
export function DraftList(props: DraftListProps) {
  const language = useAppLanguage()
  const { page, selection, sourceId, revealKey, filter, onFilterChange } = props
  const lists = useLists()
  const { drafts, categoryDrafts, categories } = lists
  const isReady = lists.status === 'ready'
  const search = useSearchText()
  const { query } = search
  const body = useRef<HTMLDivElement>(null)

  const { username } = useScreenContext().user
  const groups = useMemo(
    () => groupDrafts({ drafts, categoryDrafts }, username),
    [drafts, categoryDrafts, username],
  )
  // biome-ignore lint/correctness/useExhaustiveDependencies: the words that are searched follow the language
  const shown = useMemo(() => {
    const found = searchDrafts({ drafts, categoryDrafts }, query, categories)
    return reuseGroups(groups[filter], groupsUnder(filter, found, username))
  }, [groups, drafts, categoryDrafts, username, filter, query, categories, language])
  const keys = useMemo(() => groups.all.map(({ key }) => key), [groups])
  const newKeys = useRecentlyAddedKeys(keys, undefined, isReady)

  // Filter and search give way once, when a draft that they hide is opened.
  const marked = listedTarget(groups, selection, sourceId)
  const current = groups.all.find((group) => holdsDraft(group, marked))
  const occasion = current ? `${current.kind}:${selection?.id}:${revealKey}` : null
  const giveWay = useEffectEvent(() => {
    if (!current || shown.some((group) => holdsDraft(group, marked))) return
    onFilterChange('all')
    search.setText('')
  })
  useEffect(() => {
    if (occasion !== null) giveWay()
  }, [occasion])
  const isNarrowed = filter !== 'all' || hasSearchTerms(query)
  useScrollToCurrent(body, occasion, isNarrowed)

  return (
    <NavigationPane
      title={translate('변경안')}
      aria-label={translate('변경안 목록')}
      icon={FilePenLine}
      searched={search.query}
      search={
        <TreeSearchBox
          search={search}
          label={translate('수정본 검색')}
          caption={isReady && hasSearchTerms(query) ? foundText(shown.length) : ''}
        />
      }
      filters={
        <SelectField
          label={translate('상태')}
          aria-label={translate('수정본 상태')}
          size="sm"
          labelPlace="quiet"
          options={DRAFT_STATUS_FILTERS.map((value) => {
            const count = isReady ? groups[value].length : '-'
            return { value, label: `${draftStatusLabel(value)} · ${count}` }
          })}
          value={filter}
          onChange={onFilterChange}
        />
      }
      status={<NavigationFailures {...props} lists={lists} />}
      isListMissing={lists.status === 'failed'}
    >
      {lists.status === 'loading' && (
        <Skeleton
          label={translate('변경안 데이터를 불러오는 중입니다.')}
          className="docs-navigation-skeleton"
        />
      )}
      {isReady && (
        <div ref={body} className="docs-draft-list">
          {SECTIONS.map((kind) => (
            <DraftSection
              key={kind}
              kind={kind}
              narrowing={isNarrowed ? `${filter}:${query}` : null}
              reveal={current?.kind === kind ? occasion : null}
              rows={shown
                .filter((group) => group.kind === kind)
                .map((group) => (
                  <DraftRow
                    key={group.key}
                    page={page}
                    group={group}
                    isCurrent={holdsDraft(group, marked)}
                    isNew={newKeys.has(group.key)}
                    author={colleagueOf(group.shown, username)}
                    showsStatus={filter === 'all'}
                  />
                ))}
            />
          ))}
        </div>
      )}
    </NavigationPane>
  )
}

function foundText(count: number): string {
  return count > 0
    ? translate('검색된 수정본 {0}개', { 0: count })
    : translate('검색 결과가 없습니다.')
}
