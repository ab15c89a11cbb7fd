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
import { type Column, ColumnTable } from '../../core/components/ColumnTable.tsx'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { RetryButton } from '../../core/components/RetryButton.tsx'
import { RowFact, RowName } from '../../core/components/rowTexts.tsx'
import { SearchField } from '../../core/components/SearchField.tsx'
import { Skeleton } from '../../core/components/Skeleton.tsx'
import { accountName } from '../../core/display/accountName.ts'
import { translate } from '../../core/language/translate.ts'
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
        <SearchField
          className="admin-grants-search"
          label={t('멤버 검색')}
          value={query}
          onChange={setQuery}
        />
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
    return (
      <Skeleton
        className="admin-grants-waiting"
        label={t('멤버별 권한을 불러오는 중입니다.')}
        paragraphs={MEMBER_ROWS}
      />
    )
  }
  const found = findMembers(grants.set.members, query)
  return (
    <ColumnTable
      label={title}
      className="admin-grants-table"
      columns={grantColumns(grants)}
      rows={found}
      keyOf={({ memberId }) => memberId}
      rowProps={() => ({ className: 'is-two-line' })}
      emptyText={found.length === 0 && t('검색 결과가 없습니다.')}
    />
  )
}

const RIGHT_TITLES: Readonly<Record<ResourcePermission, string>> = {
  canEdit: '수정',
  canReview: '검토',
  canPublish: '배포',
}

function grantColumns(grants: TargetGrants): Column<ResourcePermissionGrant>[] {
  const tick = (grant: ResourcePermissionGrant, ticks: Ticks<ResourcePermission>) => {
    grants.tick(grant.memberId, directGrantOf(grant), ticks)
    grants.clearMessage()
  }
  return [
    { key: 'member', title: translate('멤버'), cell: (grant) => <Member grant={grant} /> },
    {
      key: 'read',
      title: translate('읽기'),
      width: '52px',
      cell: () => <Eye role="img" aria-label={translate('읽기')} />,
    },
    ...RESOURCE_PERMISSIONS.map(
      (right): Column<ResourcePermissionGrant> => ({
        key: right,
        title: translate(RIGHT_TITLES[right]),
        width: '52px',
        cell: (grant) => (
          <Checkbox
            hideLabel
            className="admin-grant"
            label={`${grant.displayName} ${right}`}
            checked={permissionCheckboxValue(grant, draftOf(grant, grants.changes), right)}
            disabled={grants.isSaving || isPermissionLocked(grant, right)}
            onChange={(isTicked) => tick(grant, { [right]: isTicked })}
          />
        ),
      }),
    ),
    {
      key: 'direct',
      title: translate('직접 지정'),
      width: '84px',
      cell: (grant) => (
        <ResetButton
          disabled={
            grants.isSaving ||
            grant.adminLocked ||
            !Object.values(draftOf(grant, grants.changes)).includes(true)
          }
          onReset={() => tick(grant, NO_GRANT)}
        />
      ),
    },
  ]
}

function Member({ grant }: { readonly grant: ResourcePermissionGrant }) {
  const t = useTranslator()
  const { displayName, username } = grant
  return (
    <>
      <div className="admin-grantee">
        <RowName truncated>{displayName}</RowName>
        <RoleBadge of={grant.workspaceRole} />
        <Badge tone="outline">{t(grant.sourceLabel)}</Badge>
      </div>
      <RowFact truncated title={username}>
        {accountName(username)}
      </RowFact>
    </>
  )
}

interface ResetButtonProps {
  readonly disabled: boolean
  readonly onReset: () => void
}

/** It disables itself, and its place keeps the focus. */
function ResetButton({ disabled, onReset }: ResetButtonProps) {
  const t = useTranslator()
  const place = useRef<HTMLDivElement>(null)
  return (
    <div ref={place} tabIndex={-1}>
      <Button kind="ghost" disabled={disabled} nextFocus={place} onClick={onReset}>
        {t('초기화')}
      </Button>
    </div>
  )
}
