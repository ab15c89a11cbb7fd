import { Eye } from 'lucide-react'
import { useRef, useState } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import type {
  ResourcePermissionGrant,
  ResourcePermissionSet,
} from '../../../contract/api/permissions.ts'
import { Badge } from '../../core/components/Badge.tsx'
import { Banner } from '../../core/components/Banner.tsx'
import { Button } from '../../core/components/Button.tsx'
import { Checkbox } from '../../core/components/Checkbox.tsx'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { RetryButton } from '../../core/components/RetryButton.tsx'
import { SearchField } from '../../core/components/SearchField.tsx'
import { Skeleton } from '../../core/components/Skeleton.tsx'
import { Table } from '../../core/components/Table.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { RoleBadge } from '../RoleBadge.tsx'
import type { Ticks } from './changes.ts'
import { findMembers } from './findMembers.ts'
import {
  directGrantOf,
  draftOf,
  isPermissionLocked,
  NO_GRANT,
  permissionCheckboxValue,
  RESOURCE_PERMISSIONS,
  type ResourcePermission,
} from './grants.ts'
import type { PermissionTargetRow } from './targetTree.ts'
import type { Grants } from './useGrants.ts'

type TargetGrants = Grants<ResourcePermissionSet, Id, ResourcePermission>

interface MemberGrantsProps {
  readonly target: PermissionTargetRow | undefined
  readonly grants: TargetGrants
}

const MEMBER_ROWS = [
  [36, 48],
  [30, 42],
  [40, 52],
]

/** The rights of every member on the chosen target. */
export function MemberGrants({ target, grants }: MemberGrantsProps) {
  const t = useTranslator()
  const [query, setQuery] = useState('')
  const title = grants.set?.targetLabel ?? target?.label ?? t('대상을 선택해 주세요')
  return (
    <div>
      <header className="admin-grants-head">
        <div>
          <p>{target?.targetType === 'CATEGORY' ? t('카테고리 권한') : t('문서 권한')}</p>
          <h3 className="ui-truncate" title={title}>
            {title}
          </h3>
        </div>
        <SearchField label={t('멤버 검색')} value={query} onChange={setQuery} />
      </header>
      <div className="admin-column-scroll">
        {target ? (
          <GrantTable title={title} grants={grants} query={query} />
        ) : (
          <EmptyState title={t('카테고리나 문서를 선택해 주세요.')} />
        )}
      </div>
    </div>
  )
}

interface GrantTableProps {
  readonly title: string
  readonly grants: TargetGrants
  readonly query: string
}

function GrantTable({ title, grants, query }: GrantTableProps) {
  const t = useTranslator()
  if (grants.failure) {
    return (
      <Banner
        tone="danger"
        title={t('권한을 불러올 수 없습니다')}
        action={<RetryButton label={t('다시 불러오기')} onRetry={grants.reload} />}
      >
        {t(grants.failure)}
      </Banner>
    )
  }
  if (!grants.set) {
    return <Skeleton label={t('멤버별 권한을 불러오는 중입니다.')} paragraphs={MEMBER_ROWS} />
  }
  const found = findMembers(grants.set.members, query)
  return (
    <Table
      label={title}
      className="admin-grants-table"
      columns={[
        { key: 'member', title: t('멤버') },
        { key: 'read', title: t('읽기'), width: '52px' },
        { key: 'edit', title: t('수정'), width: '52px' },
        { key: 'review', title: t('검토'), width: '52px' },
        { key: 'publish', title: t('배포'), width: '52px' },
        { key: 'direct', title: t('직접 지정'), width: '84px' },
      ]}
      emptyText={found.length === 0 && t('검색 결과가 없습니다.')}
    >
      {found.map((grant) => (
        <GrantRow key={grant.memberId} grant={grant} grants={grants} />
      ))}
    </Table>
  )
}

function GrantRow({
  grant,
  grants,
}: {
  readonly grant: ResourcePermissionGrant
  readonly grants: TargetGrants
}) {
  const t = useTranslator()
  const resetCell = useRef<HTMLTableCellElement>(null)
  const { displayName, username } = grant
  const draft = draftOf(grant, grants.changes)
  const tick = (ticks: Ticks<ResourcePermission>) => {
    grants.tick(grant.memberId, directGrantOf(grant), ticks)
    grants.clearMessage()
  }
  return (
    <tr className="is-two-line">
      <td>
        <div className="admin-grantee">
          <b className="app-row-name ui-truncate" title={displayName}>
            {displayName}
          </b>
          <RoleBadge of={grant.workspaceRole} />
          <Badge tone="outline">{t(grant.sourceLabel)}</Badge>
        </div>
        <span className="app-row-fact ui-truncate" title={username}>
          @{username}
        </span>
      </td>
      <td>
        <Eye role="img" aria-label={t('읽기')} />
      </td>
      {RESOURCE_PERMISSIONS.map((right) => (
        <td key={right}>
          <Checkbox
            hideLabel
            label={`${displayName} ${right}`}
            checked={permissionCheckboxValue(grant, draft, right)}
            disabled={grants.isSaving || isPermissionLocked(grant, right)}
            onChange={(isTicked) => tick({ [right]: isTicked })}
          />
        </td>
      ))}
      <td ref={resetCell} tabIndex={-1}>
        <Button
          kind="ghost"
          disabled={grants.isSaving || grant.adminLocked || !Object.values(draft).includes(true)}
          nextFocus={resetCell}
          onClick={() => tick(NO_GRANT)}
        >
          {t('초기화')}
        </Button>
      </td>
    </tr>
  )
}
