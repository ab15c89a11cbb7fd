/*
 * Shows how much a workspace uses: seats for a team, documents and public links for any workspace.
 * Document and link counts come from the usage data, looked up by workspace id, and the seats are
 * worked out from those counts together with the team. A failed load adds an error panel above the
 * figures instead of replacing them.
 */
import { FileText, Gauge, Globe, UserRound, Users } from 'lucide-react'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import { ErrorPanel } from '../../core/components/ErrorPanel.tsx'
import { Figure, Figures } from '../../core/components/Figures.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { Team, Usage } from '../../core/screens/administration.ts'
import { formatCountWithUnit } from '../labels.ts'
import { SettingsSectionHeader } from './SettingsSectionHeader.tsx'
import { countSeats } from './teamFacts.ts'

interface UsageTabProps {
  readonly workspace: Workspace
  readonly team: Team
  readonly usage: Usage
  readonly onReload: () => void
}

export function UsageTab({ workspace, team, usage, onReload }: UsageTabProps) {
  const t = useTranslator()
  // Undefined as long as there is no entry for this workspace; the figures below pass that on
  // instead of a false 0.
  const counts = usage.byId.get(workspace.id)
  // Null when the seats can't be told yet, so it must be checked before its fields are read.
  const seats = countSeats(counts, team)
  // True for a first load only. During a reload the former counts are still there, so they stay on
  // view without the "synchronizing" notes.
  const isAwaited = usage.isLoading && !counts
  // Seats are members plus open invitations: 4 members and 2 invited make 6. A null passes through
  // the && unchanged, so the formatter gets null and not a sum, and the note is left out.
  return (
    <div className="admin-stack">
      <SettingsSectionHeader
        icon={Gauge}
        title={t('사용량')}
        description={t('현재 공간의 좌석, 문서, 공개 URL 사용량만 확인합니다.')}
      />
      {usage.message && (
        <ErrorPanel
          message={t(usage.message)}
          reloadLabel={t('다시 불러오기')}
          onReload={onReload}
        />
      )}
      <Figures>
        {workspace.scope === 'TEAM' ? (
          <Figure
            icon={Users}
            label={t('좌석')}
            value={formatCountWithUnit(seats && seats.members + seats.invited, '{0}석')}
            note={
              seats !== null &&
              t('멤버 {0}명 · 대기 초대 {1}건', { 0: seats.members, 1: seats.invited })
            }
          />
        ) : (
          <Figure
            icon={UserRound}
            label={t('공간')}
            value={t('현재 공간')}
            note={t('개인 워크스페이스는 초대 없이 단독으로 사용합니다.')}
          />
        )}
        <Figure
          icon={FileText}
          label={t('문서')}
          value={formatCountWithUnit(counts?.documentCount, '{0}개')}
          note={isAwaited && t('문서 사용량을 동기화하는 중입니다.')}
        />
        <Figure
          icon={Globe}
          label={t('공개 URL')}
          value={formatCountWithUnit(counts?.publicLinkCount, '{0}개')}
          note={
            isAwaited
              ? t('공개 URL 사용량을 동기화하는 중입니다.')
              : t('현재 공개 URL 사용량입니다.')
          }
        />
      </Figures>
    </div>
  )
}
