/*
 * Edits which roles and accounts of a workspace may use the AI and Git integrations. useGrants
 * holds the stored set, the unsaved changes and the save; both tables read from it and send their
 * ticks back through one onTick, with a role name or a member id as the key. Ticks on a role also
 * reach the rows of its members, so these show what the role gives before it is saved. The footer
 * saves or discards the changes of both tables together.
 */
import { Bot, GitBranch } from 'lucide-react'
import { memo, useState } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import type {
  IntegrationMemberGrant,
  IntegrationPermissionGrant,
  IntegrationRoleGrant,
} from '../../../contract/api/permissions.ts'
import type { WorkspaceRole } from '../../../contract/api/workspaces.ts'
import { Checkbox } from '../../core/components/Checkbox.tsx'
import { type Column, ColumnTable } from '../../core/components/ColumnTable.tsx'
import { ErrorPanel } from '../../core/components/ErrorPanel.tsx'
import { RowFact, RowName } from '../../core/components/rowTexts.tsx'
import { SearchField } from '../../core/components/SearchField.tsx'
import { Skeleton } from '../../core/components/Skeleton.tsx'
import { Table } from '../../core/components/Table.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { useSteadyInputs } from '../../core/screens/steadyInputs.tsx'
import { getRoleLabel, ROLE_ORDER } from '../../core/workspaces/roles.ts'
import { RoleBadge } from '../RoleBadge.tsx'
import type { Changes, Ticks } from './changes.ts'
import { findMembers } from './findMembers.ts'
import { GrantsFooter } from './GrantsFooter.tsx'
import {
  draftOf,
  type Grantee,
  type IntegrationFeature,
  integrationGrantSource,
  memberCell,
} from './integrationRules.ts'
import { useGrants } from './useGrants.ts'

/**
 * A key is at once the column key and the name of the field in role and member grants; as const
 * keeps it literal, so it can index them. The labels and descriptions are source texts and are
 * translated where they are drawn.
 */
const INTEGRATION_FEATURES = [
  {
    key: 'ai',
    icon: Bot,
    label: 'AI 연동',
    description:
      'AI 도구 연결, 프로젝트 분석과 AI 도우미를 사용할 수 있습니다. 문서 수정 권한은 기존 설정을 따릅니다.',
  },
  {
    key: 'git',
    icon: GitBranch,
    label: 'Git 연동',
    description:
      '저장소 인증, 브랜치 연결·해제와 자동 문서 동기화를 관리할 수 있습니다. 연결한 문서의 자동 반영을 포함합니다.',
  },
] as const

interface IntegrationGrantsProps {
  readonly workspaceId: Id
  /**
   * Passed on to useGrants, which reports through it whether a save is running.
   */
  readonly onSavingChange: (isSaving: boolean) => void
}

/** Which roles, and which accounts on top of their role, may use the integrations. */
export function IntegrationGrants({ workspaceId, onSavingChange }: IntegrationGrantsProps) {
  const t = useTranslator()
  const grants = useGrants(integrationGrantSource(workspaceId), onSavingChange)
  const { set, changes, failure, isSaving } = grants
  // The inner function is new on each draw and so sees the current set. What useSteadyInputs hands
  // out keeps its identity, which the memoized AccountRow needs to skip a draw.
  const { onTick } = useSteadyInputs<Pick<TableProps, 'onTick'>>({
    onTick: (grantee, feature, isTicked) => {
      // Role names and member ids share one key space. "VIEWER" is found among the roles; 2
      // matches no role and is looked up among the members.
      const stored =
        set?.roles.find(({ role }) => role === grantee) ??
        set?.members.find(({ memberId }) => memberId === grantee)
      // The stored row goes along as the base for the change: a box that is ticked and then
      // cleared is back at its stored value and leaves nothing to save.
      if (stored) grants.tick(grantee, stored, { [feature]: isTicked })
      // An error stays in view while the user goes on ticking. Another message, such as the one
      // after a save, goes away with the next tick, as it no longer fits what is on the page.
      if (grants.message.tone !== 'error') grants.clearMessage()
    },
  })

  // The skeleton stands only while there is neither a failure nor a set. The tables depend on the
  // set alone, so a failure that comes while a set is held puts the error panel above them and
  // does not take them away.
  return (
    <>
      <section
        aria-label={t('AI·Git 연동 권한')}
        className="admin-column-scroll admin-integrations"
      >
        <dl>
          {INTEGRATION_FEATURES.map(({ key, icon: Icon, label, description }) => (
            <div key={key}>
              <dt>
                <Icon />
                {t(label)}
              </dt>
              <dd>{t(description)}</dd>
            </div>
          ))}
        </dl>
        {failure && (
          <ErrorPanel
            message={t(failure)}
            reloadLabel={t('다시 불러오기')}
            onReload={grants.reload}
          />
        )}
        {!failure && !set && (
          <Skeleton className="admin-grants-waiting" label={t('연동 권한을 불러오는 중입니다.')} />
        )}
        {set && <RoleTable {...{ set, changes, isSaving, onTick }} />}
        {set && <AccountTable {...{ set, changes, isSaving, onTick }} />}
      </section>
      <GrantsFooter
        grants={grants}
        hint={
          changes.size > 0
            ? t('저장하지 않은 변경 사항이 있습니다.')
            : t('직책 또는 계정에서 허용하면 연동을 사용할 수 있습니다.')
        }
        saveLabel={t('연동 권한 저장')}
        onDiscard={grants.discard}
      />
    </>
  )
}

interface TableProps {
  readonly set: IntegrationPermissionGrant
  /**
   * One map for both tables, keyed by role name or by member id.
   */
  readonly changes: Changes<Grantee, IntegrationFeature>
  readonly isSaving: boolean
  /** Keeps its identity, or a tick draws every row anew. */
  readonly onTick: (grantee: Grantee, feature: IntegrationFeature, isTicked: boolean) => void
}

function RoleTable({ set, changes, isSaving, onTick }: TableProps) {
  const t = useTranslator()
  // The stored set with the unsaved ticks laid over it, so the boxes show what a save would leave.
  const draft = draftOf(set, changes)
  return (
    <section aria-label={t('직책별 연동 권한')}>
      <header className="admin-grants-head">
        <div>
          <h3>{t('직책별 기본 권한')}</h3>
          <p>{t('현재 멤버와 앞으로 참여할 멤버에게 적용됩니다. 관리자는 항상 허용됩니다.')}</p>
        </div>
      </header>
      <ColumnTable
        label={t('직책별 기본 권한')}
        className="admin-grants-table"
        columns={[
          {
            key: 'role',
            title: t('직책'),
            cell: (role) => (
              <div className="admin-grantee">
                <RowName>{getRoleLabel(role)}</RowName>
                {role === 'ADMIN' && <RowFact>{t('항상 허용')}</RowFact>}
              </div>
            ),
          },
          ...INTEGRATION_FEATURES.map(
            ({ key, label }): Column<WorkspaceRole> => ({
              key,
              title: t(label),
              // The rows come from ROLE_ORDER and not from the set, so a role that the set lacks
              // is drawn with an empty box. ADMIN is locked here whatever the set holds, in line
              // with the text beside its name.
              cell: (role) => (
                <Checkbox
                  hideLabel
                  className="admin-grant"
                  label={`${getRoleLabel(role)} ${t(label)}`}
                  checked={draft.roles.find((row) => row.role === role)?.[key] ?? false}
                  disabled={isSaving || role === 'ADMIN'}
                  onChange={(isTicked) => onTick(role, key, isTicked)}
                />
              ),
            }),
          ),
        ]}
        rows={ROLE_ORDER}
        keyOf={(role) => role}
      />
    </section>
  )
}

function AccountTable({ set, changes, isSaving, onTick }: TableProps) {
  const t = useTranslator()
  // The search narrows only what is drawn. Ticks on an account that it hides stay in changes and
  // are saved with the others.
  const [query, setQuery] = useState('')
  const found = findMembers(set.members, query)
  // A row gets its own ticks and those of its role, not the whole map of changes. Handing over the
  // map would give each row a new prop with each tick and make the memo useless.
  return (
    <section aria-label={t('계정별 연동 권한')}>
      <header className="admin-grants-head">
        <div>
          <h3>{t('특정 계정 추가 허용')}</h3>
          <p>
            {t(
              '직책에서 허용하지 않은 권한을 계정별로 추가합니다. 체크를 해제하면 직책 권한만 적용됩니다.',
            )}
          </p>
        </div>
        <SearchField
          className="admin-grants-search"
          label={t('연동 권한 계정 검색')}
          placeholder={t('이름 또는 이메일 검색')}
          value={query}
          onChange={setQuery}
        />
      </header>
      <Table
        label={t('특정 계정 추가 허용')}
        className="admin-grants-table"
        columns={[
          { key: 'account', title: t('계정') },
          ...INTEGRATION_FEATURES.map(({ key, label }) => ({ key, title: t(label) })),
        ]}
        emptyText={found.length === 0 && t('검색 결과가 없습니다.')}
      >
        {found.map((member) => (
          <AccountRow
            key={member.memberId}
            member={member}
            ticks={changes.get(member.memberId)}
            role={set.roles.find(({ role }) => role === member.role)}
            roleTicks={changes.get(member.role)}
            {...{ isSaving, onTick }}
          />
        ))}
      </Table>
    </section>
  )
}

interface AccountRowProps extends Pick<TableProps, 'isSaving' | 'onTick'> {
  readonly member: IntegrationMemberGrant
  /**
   * The stored grant of the member's role, undefined if the set has none.
   */
  readonly role: IntegrationRoleGrant | undefined
  /** Those that are not saved yet. */
  readonly ticks: Ticks<IntegrationFeature> | undefined
  /**
   * The unsaved ticks of the member's role, through which a tick in the role table shows up in
   * this row at once.
   */
  readonly roleTicks: Ticks<IntegrationFeature> | undefined
}

const AccountRow = memo(function AccountRow({
  member,
  role,
  ticks,
  roleTicks,
  isSaving,
  onTick,
}: AccountRowProps) {
  const t = useTranslator()
  // The later spread wins: a stored git of false with ticks of { git: true } gives true. Undefined
  // ticks add nothing.
  const byAccount = { ...member, ...ticks }
  // The same order on top of a base of false, so a role without a stored grant and without ticks
  // allows nothing. If VIEWER has git stored as false and it is ticked, git is true here for each
  // viewer.
  const byRole = { ai: false, git: false, ...role, ...roleTicks }
  return (
    <tr className="is-two-line">
      <td>
        <div className="admin-grantee">
          <RowName truncated>{member.displayName}</RowName>
          <RoleBadge of={member.role} />
        </div>
        <RowFact truncated>{member.username}</RowFact>
      </td>
      {INTEGRATION_FEATURES.map(({ key, label }) => {
        // Weighs the role's right against the account's own. With Git ticked for viewers, a viewer
        // without a grant of their own shows ticked and locked, while one who has such a grant
        // shows ticked and can still clear it.
        const { isTicked, isLocked, caption } = memberCell(member.role, byRole[key], byAccount[key])
        return (
          <td key={key}>
            <Checkbox
              hideLabel
              className="admin-grant"
              label={t('{0} {1} 추가 허용', { 0: member.displayName, 1: t(label) })}
              checked={isTicked}
              disabled={isSaving || isLocked}
              onChange={(next) => onTick(member.memberId, key, next)}
            />
            <RowFact>{t(caption)}</RowFact>
          </td>
        )
      })}
    </tr>
  )
})
