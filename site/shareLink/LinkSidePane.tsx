import { ChevronDown, Menu } from 'lucide-react'
import { useLayoutEffect, useRef } from 'react'
import type { PublicShareLinkMeta } from '../../contract/api/links.ts'
import { EmptyState } from '../../ui/core/components/EmptyState.tsx'
import { ErrorPanel } from '../../ui/core/components/ErrorPanel.tsx'
import { Skeleton } from '../../ui/core/components/Skeleton.tsx'
import { useSearchedTree } from '../../ui/core/components/useSearchedTree.ts'
import { desktopBridge } from '../../ui/core/desktop.ts'
import { focusFirstOf } from '../../ui/core/keyboard/listKeys.ts'
import { useTranslator } from '../../ui/core/language/useAppLanguage.ts'
import type { Loaded } from '../../ui/core/state/useLoaded.ts'
import { ThemeButton } from '../../ui/core/theme/ThemeButton.tsx'
import { PublishedTree } from '../../ui/editors/published/PublishedTree.tsx'
import type { PublishedTreeView } from '../../ui/editors/published/publishedTreeView.ts'
import { TreeSearchField } from '../../ui/editors/published/TreeSearchField.tsx'
import type { TreeReading } from '../../ui/editors/published/useTreeReading.ts'
import type { TreeSearch } from '../../ui/editors/published/useTreeSearch.ts'
import { PublicShareBrand } from './Brand.tsx'
import { publicLinkErrorMessage } from './linkMessages.ts'
import { usePhoneFold } from './usePhoneFold.ts'
import './LinkSidePane.css'

interface LinkSidePaneProps {
  readonly meta: PublicShareLinkMeta
  readonly list: Pick<Loaded<unknown>, 'isLoaded' | 'failure' | 'reload'>
  readonly search: TreeSearch
  readonly chosen: TreeReading
  readonly refusal: string | null
  /** It takes the place of the page that asked for the password, and the focus. */
  readonly isBehindGate: boolean
}

/** Brand, search and tree. On a phone they fold away, all but what went wrong. */
export function LinkSidePane({
  meta,
  list,
  search,
  chosen,
  refusal,
  isBehindGate,
}: LinkSidePaneProps) {
  const t = useTranslator()
  const fold = usePhoneFold(chosen, search)
  const scroller = useSearchedTree(search.searched)
  const pane = useRef<HTMLElement>(null)
  useLayoutEffect(() => {
    const places = pane.current?.querySelectorAll<HTMLElement>(
      '.public-share-fold, [type="search"]',
    )
    if (isBehindGate) focusFirstOf([...(places ?? [])])
  }, [isBehindGate])
  return (
    <aside
      ref={pane}
      className="public-share-side"
      data-open={fold.isOpen}
      onKeyDown={fold.onKeyDown}
    >
      <header>
        <PublicShareBrand meta={meta} compact />
        <ThemeButton className="public-share-theme" />
      </header>
      <button type="button" className="public-share-fold" {...fold.button}>
        <Menu />
        <span>{t('공개 문서 선택')}</span>
        <ChevronDown />
      </button>
      <TreeSearchField
        search={search}
        label={t('문서명, 메서드, 경로 검색')}
        placeholder={t('문서명, 메서드, 경로 검색::hint')}
        size="md"
        className="public-share-search"
      />
      {!meta.hideQuorvaneBranding && <SignUpPrompt />}
      {refusal && <ErrorPanel className="public-share-failure" message={refusal} />}
      {list.failure !== null && (
        <ErrorPanel
          className="public-share-failure"
          message={publicLinkErrorMessage(list.failure, t('공개 문서 목록을 불러오지 못했습니다.'))}
          onReload={list.reload}
        />
      )}
      <div ref={scroller} className="public-share-tree">
        {list.failure === null && (
          <Documents isLoaded={list.isLoaded} search={search} view={chosen.view} />
        )}
      </div>
    </aside>
  )
}

function SignUpPrompt() {
  const t = useTranslator()
  return (
    <div className="public-share-signup">
      <p>
        {t(
          'Quorvane에 가입하면 무료 문서 뷰어에서 API 문서를 더 편리하고 읽기 좋게 확인할 수 있습니다.',
        )}
      </p>
      {/* The web has no sign-in: there one begins with the download. */}
      <a className="ui-link" href={desktopBridge() ? '/?auth=login' : '/#download'}>
        {t('로그인하고 시작하기')}
      </a>
    </div>
  )
}

interface DocumentsProps {
  readonly isLoaded: boolean
  readonly search: TreeSearch
  readonly view: PublishedTreeView
}

function Documents({ isLoaded, search, view }: DocumentsProps) {
  const t = useTranslator()
  if (!isLoaded) return <Skeleton label={t('공개 문서 목록을 불러오는 중입니다.')} />
  if (search.foundCount > 0) {
    return <PublishedTree label={t('공개 문서')} tree={search.found} view={view} />
  }
  return (
    <EmptyState
      title={
        search.isSearching ? t('검색 결과가 없습니다.') : t('현재 공개 가능한 문서가 없습니다.')
      }
    />
  )
}
