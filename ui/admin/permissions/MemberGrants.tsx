/*
 * Shows and edits the members' rights on one chosen category or document. The loaded set, the
 * unsaved changes and the save belong to the grants object of the caller; only the search text is
 * state of this component. GrantTable chooses between failure, waiting and table, and MemberTable
 * passes ticks from the rows back into grants.
 */
import { useState } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import type {
  ResourcePermissionGrant,
  ResourcePermissionSet,
} from '../../../contract/api/permissions.ts'
import { Banner } from '../../core/components/Banner.tsx'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { RetryButton } from '../../core/components/RetryButton.tsx'
import { SearchField } from '../../core/components/SearchField.tsx'
import { Skeleton } from '../../core/components/Skeleton.tsx'
import { Table } from '../../core/components/Table.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { useSteadyInputs } from '../../core/screens/steadyInputs.tsx'
import type { Ticks } from './changes.ts'
import { findMembers } from './findMembers.ts'
import { GrantRow } from './GrantRow.tsx'
import { directGrantOf, type ResourcePermission } from './grants.ts'
import type { PermissionTargetRow } from './targetTree.ts'
import type { Grants } from './useGrants.ts'

/**
 * Fixes the three open types of Grants: the set of one target, member ids as grantees, and the
 * resource rights as what can be ticked.
 */
type TargetGrants = Grants<ResourcePermissionSet, Id, ResourcePermission>

interface MemberGrantsProps {
  /**
   * While it is undefined, a request to choose something stands in place of the table, whatever
   * grants holds.
   */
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
  // Kept above GrantTable, so the search text outlasts a reload or a change of target while this
  // component stays mounted.
  const [query, setQuery] = useState('')
  // The label in the loaded set goes first. That of the chosen row covers the time until the set
  // is there, and the prompt appears when neither exists.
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
  // Tested before the set, so after a failure there are no boxes to tick, even if a set were still
  // held.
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
  // No failure and no set means that the grants are still on their way.
  if (!grants.set) {
    return (
      <Skeleton
        className="admin-grants-waiting"
        label={t('멤버별 권한을 불러오는 중입니다.')}
        paragraphs={MEMBER_ROWS}
      />
    )
  }
  return (
    <MemberTable title={title} grants={grants} members={findMembers(grants.set.members, query)} />
  )
}

interface MemberTableProps {
  readonly title: string
  readonly grants: TargetGrants
  /**
   * Already narrowed by the search; an empty list brings up the text for no results.
   */
  readonly members: readonly ResourcePermissionGrant[]
}

function MemberTable({ title, grants, members }: MemberTableProps) {
  const t = useTranslator()
  // The rows are memoized and need an onTick that keeps its identity. The grant comes in as an
  // argument, so one handler serves all rows.
  const { onTick } = useSteadyInputs({
    onTick: (grant: ResourcePermissionGrant, ticks: Ticks<ResourcePermission>) => {
      // A grant also carries rights that come from elsewhere, such as the role. Ticks concern the
      // direct ones alone, so these are the base of the change.
      grants.tick(grant.memberId, directGrantOf(grant), ticks)
      // Any message goes with the next tick, an error too; the integration tables keep an error in
      // view.
      grants.clearMessage()
    },
  })
  // The headings are listed by hand, while GrantRow draws its boxes in the order of
  // RESOURCE_PERMISSIONS. The two orders must agree, or a box stands under the wrong heading.
  return (
    <Table
      label={title}
      className="admin-grants-table"
      columns={[
        { key: 'member', title: t('멤버') },
        { key: 'read', title: t('읽기') },
        { key: 'canEdit', title: t('수정') },
        { key: 'canReview', title: t('검토') },
        { key: 'canPublish', title: t('배포') },
        { key: 'direct', title: t('직접 지정') },
      ]}
      emptyText={members.length === 0 && t('검색 결과가 없습니다.')}
    >
      {members.map((grant) => (
        <GrantRow
          key={grant.memberId}
          grant={grant}
          ticks={grants.changes.get(grant.memberId)}
          isSaving={grants.isSaving}
          onTick={onTick}
        />
      ))}
    </Table>
  )
}
