import { FileText, Upload } from 'lucide-react'
import { useCallback, useEffect, useMemo, useRef } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import { Button } from '../../core/components/Button.tsx'
import { Skeleton } from '../../core/components/Skeleton.tsx'
import { TreeSearchBox } from '../../core/components/TreeSearchBox.tsx'
import { hasSearchTerms } from '../../core/display/searchTerms.ts'
import { useRecentlyAddedKeys } from '../../core/display/useRecentlyAddedKeys.ts'
import { isTextField } from '../../core/keyboard/focusable.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { NavigationPane } from '../../core/layout/NavigationPane.tsx'
import { SECTION_LABELS } from '../../core/menus/sectionLabels.ts'
import { useSearchText } from '../../core/state/useSearchText.ts'
import type { Lists } from '../lists/listsStore.ts'
import { useLists } from '../lists/WorkspaceLists.tsx'
import { NavigationFailures } from '../NavigationFailures.tsx'
import type { NavigationInputs } from '../navigationInputs.ts'
import { publishLatestVersions } from '../operations/publishing.ts'
import { CreateActions } from './CreateActions.tsx'
import { DocumentTree } from './DocumentTree.tsx'
import { MoveRunsContext } from './drag/DragGrip.tsx'
import { FooterDropArea, UncategorizedDropArea } from './drag/DropAreas.tsx'
import { useTreeDrag } from './drag/useTreeDrag.ts'
import { type StoredFolds, useShownFolds } from './folds.ts'
import { searchCaption } from './search.ts'
import { itemKey, type TreeView } from './treeView.ts'
import { useCategoryEditing } from './useCategoryEditing.ts'
import { useContentSearch } from './useContentSearch.ts'
import { useFoundTree } from './useFoundTree.ts'
import { useReveal } from './useReveal.ts'

interface DocsNavigationTreeProps extends NavigationInputs {
  readonly storedFolds: StoredFolds
}

/** The pane with the official categories and documents. */
export function DocsNavigationTree(props: DocsNavigationTreeProps) {
  const t = useTranslator()
  const { page, selection, revealKey, rights, state, storedFolds } = props
  const { running } = state
  const { openPath } = storedFolds
  const lists = useLists()
  const { branches } = lists
  const body = useRef<HTMLDivElement>(null)

  const search = useSearchText()
  const { query, setText } = search
  const isSearching = hasSearchTerms(query)
  const { hits, status } = useContentSearch(page.workspace.id, query, search.isComposing)
  const content = useFoundTree(lists, query, hits, search.isComposing && status === 'pending')

  // Only the restore itself ends a search: one that is typed while its row is awaited stays.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key is the occasion
  useEffect(() => setText(''), [revealKey, setText])
  useReveal({ body, lists, selection, revealKey, isSearching, openPath })

  const bringIntoSight = useCallback(
    (categoryId: Id | null) => {
      // It also ends a search, unless somebody is typing in this pane.
      const focused = document.activeElement
      const isTyping = isTextField(focused) && body.current?.closest('aside')?.contains(focused)
      if (!isTyping) setText('')
      openPath(categoryId)
    },
    [setText, openPath],
  )
  const editing = useCategoryEditing(page, rights.canInlineRenameCategories, bringIntoSight)
  const folds = useShownFolds(storedFolds, query)
  const newKeys = useNewRowKeys(lists)

  const allowsDrag = rights.canMoveItems && !isSearching
  const isMoving = running.includes('move')
  const drag = useTreeDrag({ page, lists, body, openPath, isAllowed: allowsDrag && !isMoving })

  const view = useMemo<TreeView>(
    () => ({
      page,
      rights,
      running,
      selection,
      branches,
      folds,
      editing,
      hits,
      newKeys,
      allowsDrag,
    }),
    [page, rights, running, selection, branches, folds, editing, hits, newKeys, allowsDrag],
  )
  const isReady = lists.status === 'ready'
  const outdatedCount = rights.canBatchPublishLatest ? lists.documentsNeedingPublish.length : 0

  return (
    <NavigationPane
      title={SECTION_LABELS.docs.label}
      icon={FileText}
      searched={search.query}
      search={
        <TreeSearchBox
          search={search}
          label={t('문서명, 카테고리, 본문, 필드명, 예제 값 검색')}
          placeholder={t('문서명·본문 검색')}
          caption={isReady ? searchCaption(content, status) : ''}
        />
      }
      filters={
        outdatedCount > 0 && (
          <Button
            block
            icon={Upload}
            busy={running.includes('batch-publish')}
            busyText={t('최신본 배포 중...')}
            nextFocus={body}
            onClick={() => void publishLatestVersions(page)}
          >
            {t('최신본 {0}건 일괄 배포', { 0: outdatedCount })}
          </Button>
        )
      }
      status={<NavigationFailures {...props} lists={lists} />}
      isListMissing={lists.status === 'failed'}
      actions={
        isReady &&
        (rights.canManageCategories || rights.canCreateDocument) && (
          <>
            <CreateActions view={view} />
            <FooterDropArea drag={drag} />
          </>
        )
      }
    >
      {lists.status === 'loading' && (
        <Skeleton
          label={t('{0} 데이터를 불러오는 중입니다.', { 0: SECTION_LABELS.docs.label })}
          className="docs-navigation-skeleton"
        />
      )}
      {isReady && (
        <div
          ref={body}
          className="docs-tree-body"
          tabIndex={-1}
          aria-busy={isMoving}
          {...drag.handlers}
        >
          <MoveRunsContext value={isMoving}>
            <DocumentTree content={content} searchStatus={status} view={view} />
          </MoveRunsContext>
          {lists.uncategorized.length === 0 && <UncategorizedDropArea drag={drag} />}
        </div>
      )}
    </NavigationPane>
  )
}

function useNewRowKeys({ categories, documents, status }: Lists): ReadonlySet<string> {
  const keys = useMemo(
    () => [
      ...categories.map(({ id }) => itemKey({ kind: 'category', id })),
      ...documents.map(({ id }) => itemKey({ kind: 'document', id })),
    ],
    [categories, documents],
  )
  return useRecentlyAddedKeys(keys, undefined, status === 'ready')
}
