/*
 * Shows badges for a workspace's scope and the user's role, and a button that copies the workspace
 * id. The result of the copy is kept as a local message and shown next to the button. Sample
 * workspaces get a further banner about their limits.
 */
import { Copy } from 'lucide-react'
import { useState } from 'react'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import { Badge } from '../../core/components/Badge.tsx'
import { Banner } from '../../core/components/Banner.tsx'
import { StatusLine } from '../../core/components/StatusLine.tsx'
import { copyToClipboard } from '../../core/display/clipboard.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { failed, muted, NO_MESSAGE } from '../../core/message.ts'
import { getRoleLabel } from '../../core/workspaces/roles.ts'
import { RoleBadge } from '../RoleBadge.tsx'

/** What kind of workspace it is, the user's role there, and the id that others share with. */
export function WorkspaceIdentity({ workspace }: { readonly workspace: Workspace }) {
  const t = useTranslator()
  // Keeps the untranslated text with its tone; t() is applied on render, so the message follows a
  // change of language.
  const [status, setStatus] = useState(NO_MESSAGE)
  // The id is turned into a string because the clipboard takes text. Success and failure both
  // replace the previous message, which otherwise stays until the next copy.
  const copyId = () =>
    copyToClipboard(String(workspace.id)).then(
      () => setStatus(muted('워크스페이스 ID를 복사했습니다.')),
      () => setStatus(failed('워크스페이스 ID를 복사하지 못했습니다.')),
    )
  const role = workspace.currentUserRole
  // Only 'PERSONAL' is tested, so any other scope gets the team badge.
  return (
    <div className="admin-identity">
      {workspace.scope === 'PERSONAL' ? (
        <Badge tone="info">{t('개인 워크스페이스')}</Badge>
      ) : (
        <Badge tone="success">{t('팀 워크스페이스')}</Badge>
      )}
      <RoleBadge of={role}>{t('내 권한 {0}', { 0: getRoleLabel(role) })}</RoleBadge>
      <button
        type="button"
        className="app-badge app-badge-outline"
        aria-label={t('워크스페이스 ID 복사')}
        title={t('워크스페이스 ID 복사')}
        onClick={copyId}
      >
        ID {workspace.id}
        <Copy />
      </button>
      <StatusLine tone={status.tone}>{t(status.text)}</StatusLine>
      {workspace.sampleWorkspace && (
        <Banner className="admin-sample">
          {t('샘플 워크스페이스입니다. 문서 작성을 체험할 수 있으며 공유와 초대는 비활성화됩니다.')}
        </Banner>
      )}
    </div>
  )
}
