import { GitBranch, Plus } from 'lucide-react'
import { useRef, useState } from 'react'
import type { Id } from '../../../../contract/api/common.ts'
import type { GitSyncConnection } from '../../../../contract/api/git.ts'
import { Button } from '../../../core/components/Button.tsx'
import { EmptyState } from '../../../core/components/EmptyState.tsx'
import { SearchField } from '../../../core/components/SearchField.tsx'
import { SelectField } from '../../../core/components/SelectField.tsx'
import { Spinner } from '../../../core/components/Spinner.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { useHoldArrival } from '../../../core/screens/arrival.ts'
import { type ConnectEdits, choiceOfConnection } from '../connect/form.ts'
import type { GitPage } from '../useGitPage.ts'
import { type CardAction, findConnections, type GitConnectionStatusFilter } from './cardState.ts'
import { syncConnection } from './connectionActions.ts'
import { GitConnectionCard } from './GitConnectionCard.tsx'
import './ConnectionList.css'

interface ConnectionListProps {
  readonly page: GitPage
  /** Names the opening of the connect panel; null while that is closed. */
  readonly panelKey: number | null
  readonly onOpenPanel: (filled?: ConnectEdits) => void
  readonly onAnalyze: (connection: GitSyncConnection) => void
}

export function ConnectionList({ page, panelKey, onOpenPanel, onAnalyze }: ConnectionListProps) {
  const t = useTranslator()
  const [search, setSearch] = useState('')
  const [filter, setFilter] = useState<GitConnectionStatusFilter>('all')
  const [renamedId, setRenamedId] = useRenamedId(panelKey)
  const heading = useRef<HTMLHeadingElement>(null)
  const { value: summary, isLoading } = page.summary
  const connections = summary?.connections ?? []
  const found = findConnections(connections, search, filter)
  const isAwaited = !summary && isLoading
  useHoldArrival(isAwaited)

  async function carryOut({ kind }: CardAction, connection: GitSyncConnection): Promise<void> {
    if (kind !== 'sync') onOpenPanel(choiceOfConnection(connection, summary?.repositories ?? []))
    else if (await syncConnection(page, connection)) onAnalyze(connection)
  }

  function resetSearch(): void {
    setSearch('')
    setFilter('all')
  }

  return (
    <section>
      <div className="git-list-head">
        <div>
          <h2 ref={heading} tabIndex={-1}>
            {t('연결된 브랜치')} <small>{summary?.branchCount ?? '-'}</small>
          </h2>
          <p className="git-help">{t('브랜치별 문서 카테고리로 관리합니다')}</p>
        </div>
        {connections.length > 0 && (
          <>
            <SearchField
              className="git-list-search"
              label={t('연결된 브랜치 검색')}
              placeholder={t('저장소, 브랜치, 카테고리 검색')}
              value={search}
              onChange={setSearch}
            />
            <SelectField
              className="git-list-state"
              label={t('동기화 상태 필터')}
              hideLabel
              size="sm"
              options={[
                { value: 'all', label: t('모든 상태') },
                { value: 'running', label: t('동기화 중') },
                { value: 'attention', label: t('확인 필요') },
              ]}
              value={filter}
              onChange={setFilter}
            />
          </>
        )}
      </div>
      {isAwaited && (
        <p role="status" className="git-list git-list-note">
          <Spinner />
          {t('연결 상태를 확인하고 있어요.')}
        </p>
      )}
      {summary && connections.length === 0 && (
        <div className="git-list">
          <EmptyState
            icon={GitBranch}
            title={t('Push하면 문서가 최신 상태로')}
            action={
              summary.canManage === true &&
              summary.enabled &&
              panelKey === null && (
                <Button size="md" icon={Plus} onClick={() => onOpenPanel()}>
                  {t('첫 저장소 연결')}
                </Button>
              )
            }
          >
            {t(
              '저장소와 브랜치를 연결하고 OpenAPI 파일 또는 AI 코드 분석으로 팀 문서를 갱신하세요.',
            )}
          </EmptyState>
        </div>
      )}
      {connections.length > 0 && (
        <div className="git-list">
          {found.map((connection) => (
            <GitConnectionCard
              key={connection.id}
              page={page}
              connection={connection}
              isRenaming={renamedId === connection.id}
              nextFocus={heading}
              onRenamingChange={(isRenaming) => setRenamedId(isRenaming ? connection.id : null)}
              onAction={(action) => carryOut(action, connection)}
            />
          ))}
          {found.length === 0 && (
            <p className="git-list-note">
              {t('검색 조건에 맞는 연결이 없습니다.')}
              <Button nextFocus={heading} onClick={resetSearch}>
                {t('검색 초기화')}
              </Button>
            </p>
          )}
        </div>
      )}
    </section>
  )
}

/** The connection whose category is being renamed. Opening the connect panel ends that. */
function useRenamedId(panelKey: number | null) {
  const [id, setId] = useState<Id | null>(null)
  const [knownKey, setKnownKey] = useState(panelKey)
  if (panelKey !== knownKey) {
    setKnownKey(panelKey)
    if (panelKey !== null) setId(null)
  }
  return [id, setId] as const
}
