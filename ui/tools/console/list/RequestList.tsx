import { FlaskConical, Plus } from 'lucide-react'
import { type Ref, useMemo } from 'react'
import { Button } from '../../../core/components/Button.tsx'
import { EmptyState } from '../../../core/components/EmptyState.tsx'
import { FilterChips } from '../../../core/components/SegmentedControl.tsx'
import { countShownRows } from '../../../core/components/shownRows.ts'
import { Tree } from '../../../core/components/Tree.tsx'
import { TreeSearchBox } from '../../../core/components/TreeSearchBox.tsx'
import { useRecentlyAddedKeys } from '../../../core/display/useRecentlyAddedKeys.ts'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { NavigationPane } from '../../../core/layout/NavigationPane.tsx'
import type { EndpointRequestRecord } from '../requests/records.ts'
import { filterChips } from './filters.ts'
import {
  EndpointRequestGroup,
  EndpointRequestRows,
  type RequestRowActions,
} from './RequestRows.tsx'
import type { RequestView } from './useRequestView.ts'
import './RequestList.css'

interface RequestListProps extends RequestRowActions {
  readonly requests: readonly EndpointRequestRecord[]
  readonly selectedId: string | null
  readonly view: RequestView
  /** Gets the element around the rows. */
  readonly rowsRef: Ref<HTMLDivElement>
  readonly onCreate: () => void
}

export function RequestList({ requests, rowsRef, onCreate, ...rest }: RequestListProps) {
  const t = useTranslator()
  const { view } = rest
  const { categories, uncategorized, hosts } = view.tree
  const newIds = useRecentlyAddedKeys(useMemo(() => requests.map(({ id }) => id), [requests]))
  const rows = { ...rest, newIds }
  const inGroups = countShownRows([...categories, ...hosts], ({ key, groups, requests }) =>
    view.openKeys.has(key) ? { branches: groups, rows: requests } : null,
  )
  const caption = view.isFiltering
    ? t('{0}개 표시 / 전체 {1}개', { 0: view.foundCount, 1: requests.length })
    : t('전체 {0}개 요청', { 0: requests.length })

  return (
    <NavigationPane
      title={t('API 테스트')}
      icon={FlaskConical}
      searched={view.search.query}
      search={
        <TreeSearchBox
          search={view.search}
          label={t('요청명, URL, 메서드 검색')}
          placeholder={t('요청명, URL, 메서드 검색::hint')}
          caption={caption}
        />
      }
      filters={
        <FilterChips
          label={t('요청 필터')}
          className="app-test-chips"
          options={filterChips(requests)}
          value={view.filter}
          onChange={view.setFilter}
        />
      }
      actions={
        <Button block icon={Plus} onClick={onCreate}>
          {t('새 요청 추가')}
        </Button>
      }
    >
      <div ref={rowsRef} tabIndex={-1} className="app-test-list">
        {view.foundCount === 0 ? (
          <EmptyState
            title={
              requests.length === 0
                ? t('아직 저장된 테스트 요청이 없습니다.')
                : t('조건에 맞는 테스트 요청이 없습니다.')
            }
          />
        ) : (
          <Tree label={t('저장된 요청')} shownCount={uncategorized.length + inGroups}>
            {categories.map((group) => (
              <EndpointRequestGroup key={group.key} group={group} depth={0} rows={rows} />
            ))}
            {uncategorized.length > 0 && <h2>{t('미분류 문서')}</h2>}
            <EndpointRequestRows requests={uncategorized} depth={0} rows={rows} />
            {hosts.length > 0 && <h2>{t('수동 요청')}</h2>}
            {hosts.map((group) => (
              <EndpointRequestGroup key={group.key} group={group} depth={0} rows={rows} />
            ))}
          </Tree>
        )}
      </div>
    </NavigationPane>
  )
}
