import { SearchX, Share2 } from 'lucide-react'
import { useCallback, useId, useMemo, useRef, useState } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { ErrorPanel } from '../../core/components/ErrorPanel.tsx'
import { SearchField } from '../../core/components/SearchField.tsx'
import { Skeleton } from '../../core/components/Skeleton.tsx'
import { TabPanel, Tabs } from '../../core/components/Tabs.tsx'
import { errorText } from '../../core/errorText.ts'
import { focusRegion } from '../../core/keyboard/focusRegion.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { useScreenContext } from '../../core/screens/screenContext.ts'
import { useSearch } from '../../core/state/useSearch.ts'
import { PublicUrlList } from './PublicUrlList.tsx'
import {
  describePerspective,
  filterTabs,
  perspectiveTabs,
  type SharePerspective,
} from './perspectives.ts'
import { ShareDocumentList } from './ShareDocumentList.tsx'
import { ShareRecipientList } from './ShareRecipientList.tsx'
import { ShareRelationDetailPane } from './ShareRelationDetailPane.tsx'
import { filterShareIndex, type ShareIndex, type ShareRelationFilter } from './shareIndex.ts'
import { useOutgoingShares } from './useOutgoingShares.ts'
import './ShareManagementPage.css'

interface ShareManagementPageProps {
  readonly onOpenPublishedDocument: (publishedDocumentId: Id, title: string) => void
}

/** Who was given which version of which document, and which public links exist. It only reads. */
export function ShareManagementPage({ onOpenPublishedDocument }: ShareManagementPageProps) {
  const language = useAppLanguage()
  const { workspace } = useScreenContext()
  const { index, isLoaded, failure, reload } = useOutgoingShares(workspace.id)
  const [view, setView] = useState<SharePerspective>('RECIPIENT')
  const [filter, setFilter] = useState<ShareRelationFilter>('ALL')
  /** The recipient, document or link that is open in the present view. */
  const [openKey, setOpenKey] = useState<string | null>(null)
  const list = useRef<HTMLElement>(null)
  const viewPanelId = useId()
  const filterPanelId = useId()

  const isNothing = ({ links, shares }: ShareIndex) =>
    (view === 'PUBLIC_URL' ? links : shares).length === 0
  const search = useSearch(
    useCallback((text) => filterShareIndex(index, filter, text), [index, filter]),
    isNothing,
  )
  const choose = (nextView: SharePerspective, nextFilter: ShareRelationFilter) => {
    setView(nextView)
    setFilter(nextFilter)
    setOpenKey(null)
  }
  const close = useCallback(() => {
    setOpenKey(null)
    focusRegion(list.current)
  }, [])

  const known = isLoaded ? index : null
  // biome-ignore lint/correctness/useExhaustiveDependencies: the labels are translated
  const tabs = useMemo(
    () => ({ views: perspectiveTabs(known), filters: filterTabs(known, view) }),
    [known, view, language],
  )
  const visible = search.found
  const panel = describePerspective(view, visible)
  const isEmpty = isNothing(visible)
  const openLink = index.links.find(({ link }) => String(link.id) === openKey)
  const groups = { entries: visible.shares, openKey, onOpen: setOpenKey, onBack: close }

  return (
    <div className="share-status">
      <div className="share-status-list">
        <header className="share-status-head">
          <h1>{translate('공유 버전 현황')}</h1>
          <p>
            {known &&
              translate('직접 공유 {0}건 · 공개 링크 {1}개', {
                0: known.shares.length,
                1: known.links.length,
              })}
          </p>
        </header>
        <div className="share-status-views">
          <Tabs
            look="segments"
            label={translate('공유 현황 보기 기준')}
            tabs={tabs.views}
            active={view}
            onChange={(next) => choose(next, 'ALL')}
            panelId={viewPanelId}
          />
          <SearchField
            className="share-status-search"
            label={translate('공유 관계 검색')}
            placeholder={translate('대상, 문서, 링크, 엔드포인트 검색')}
            value={search.text}
            onChange={(text) => {
              search.setText(text)
              setOpenKey(null)
            }}
            onCompositionStart={() => search.setComposing(true)}
            onCompositionEnd={() => search.setComposing(false)}
          />
        </div>
        <TabPanel id={viewPanelId} active={view}>
          <section aria-label={translate('공유 전달 내역')} className="share-status-section">
            <header>
              <div>
                <h2>
                  {panel.title} {known && <small>{panel.count}</small>}
                </h2>
                <p>{panel.text}</p>
              </div>
              <Tabs
                look="chips"
                label={translate('공유 관계 필터')}
                tabs={tabs.filters}
                active={filter}
                onChange={(next) => choose(view, next)}
                panelId={filterPanelId}
              />
            </header>
            <TabPanel id={filterPanelId} active={filter}>
              <section
                ref={list}
                aria-label={translate('공유 관계 목록')}
                aria-busy={!isLoaded && failure === null}
                className="share-status-rows"
              >
                {failure !== null && (
                  <ErrorPanel
                    message={translate(errorText(failure, '공유 관계를 불러오지 못했습니다.'))}
                    onReload={reload}
                  />
                )}
                {!isLoaded && failure === null && (
                  <Skeleton label={translate('공유 관계를 불러오는 중입니다.')} />
                )}
                {isLoaded && isEmpty && (
                  <ShareEmptyState isSearching={search.searched.trim() !== ''} />
                )}
                {!isEmpty && view === 'RECIPIENT' && (
                  <ShareRecipientList {...groups} onOpenDocument={onOpenPublishedDocument} />
                )}
                {!isEmpty && view === 'DOCUMENT' && <ShareDocumentList {...groups} />}
                {!isEmpty && view === 'PUBLIC_URL' && (
                  <PublicUrlList entries={visible.links} openKey={openKey} onOpen={setOpenKey} />
                )}
              </section>
            </TabPanel>
          </section>
        </TabPanel>
      </div>
      {openLink && <ShareRelationDetailPane key={openKey} entry={openLink} onClose={close} />}
    </div>
  )
}

function ShareEmptyState({ isSearching }: { readonly isSearching: boolean }) {
  useAppLanguage()
  return isSearching ? (
    <EmptyState icon={SearchX} title={translate('검색 결과가 없습니다')}>
      {translate('자료명, 경로, 대상, 링크명 또는 엔드포인트를 바꿔 다시 확인해 주세요.')}
    </EmptyState>
  ) : (
    <EmptyState icon={Share2} title={translate('표시할 공유 내역이 없습니다')}>
      {translate('현재 이 워크스페이스에 조건과 일치하는 공유 내역이 없습니다.')}
    </EmptyState>
  )
}
