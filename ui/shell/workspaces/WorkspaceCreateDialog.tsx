import { User, Users } from 'lucide-react'
import { useRef, useState } from 'react'
import type { Workspace, WorkspaceCreateBody } from '../../../contract/api/workspaces.ts'
import { Banner } from '../../core/components/Banner.tsx'
import { Button } from '../../core/components/Button.tsx'
import { ChoiceCard } from '../../core/components/ChoiceCard.tsx'
import { TextField } from '../../core/components/TextField.tsx'
import { Dialog } from '../../core/dialogs/Dialog.tsx'
import { FormActions } from '../../core/dialogs/FormActions.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { countWorkspaces, suggestWorkspaceName, workspaceCountLabel } from './workspaceNames.ts'
import './workspaceDialogs.css'

interface WorkspaceCreateDialogProps {
  readonly workspaces: readonly Workspace[]
  readonly isCreating: boolean
  readonly error: string
  readonly onCreate: (workspace: WorkspaceCreateBody) => Promise<boolean>
  readonly onClose: () => void
}

export function WorkspaceCreateDialog({
  workspaces,
  isCreating,
  error,
  onCreate,
  onClose,
}: WorkspaceCreateDialogProps) {
  useAppLanguage()
  const nameField = useRef<HTMLInputElement>(null)
  const [scope, setScope] = useState<WorkspaceCreateBody['scope']>('TEAM')
  /** Null while the field follows the suggestion. */
  const [typedName, setTypedName] = useState<string | null>(null)
  const count = countWorkspaces(workspaces)
  const suggestion = suggestWorkspaceName(scope, count)
  const submit = async () => {
    if (isCreating) return
    const name = typedName?.trim() || suggestion
    if (await onCreate({ name, scope })) onClose()
  }
  return (
    <Dialog
      eyebrow="Create Workspace"
      title={translate('새 워크스페이스 만들기')}
      description={translate(
        '문서 운영 목적에 맞게 공간을 분리하면 이후 관리가 훨씬 단순해집니다.',
      )}
      closeLabel={translate('워크스페이스 생성기 닫기')}
      initialFocus={nameField}
      isBusy={isCreating}
      onClose={onClose}
      onSubmit={() => void submit()}
      footer={
        <FormActions isBusy={isCreating} busyText={translate('생성 중...')} onCancel={onClose}>
          {translate('워크스페이스 만들기')}
        </FormActions>
      }
    >
      <div className="app-dialog-stack">
        <div className="app-choices">
          <ChoiceCard
            icon={User}
            eyebrow={translate('개인')}
            title={translate('개인 스튜디오')}
            description={translate('혼자 문서를 정리하고 구조를 실험하는 공간')}
            note={translate('초대 없이 나만 사용')}
            isChosen={scope === 'PERSONAL'}
            onSelect={() => setScope('PERSONAL')}
          />
          <ChoiceCard
            icon={Users}
            eyebrow={translate('협업')}
            title={translate('협업 워크스페이스')}
            description={translate('팀 문서 운영과 검토 흐름을 함께 관리하는 공간')}
            note={translate('초대와 권한 관리 가능')}
            isChosen={scope === 'TEAM'}
            onSelect={() => setScope('TEAM')}
          />
        </div>
        <TextField
          ref={nameField}
          label={translate('워크스페이스 이름')}
          labelAction={
            <Button kind="ghost" onClick={() => setTypedName(null)}>
              {translate('추천 이름 사용')}
            </Button>
          }
          hint={translate('추천 이름: {0}', { 0: suggestion })}
          placeholder={suggestion}
          maxLength={120}
          value={typedName ?? suggestion}
          onChange={setTypedName}
        />
        {error ? (
          <Banner tone="danger">{translate(error)}</Banner>
        ) : (
          <Banner>
            {translate('개인 공간')} {workspaceCountLabel(count.personal)} ·{' '}
            {translate('협업 공간')} {workspaceCountLabel(count.team)}
            <br />
            {translate('생성이 끝나면 새 워크스페이스로 즉시 전환됩니다.')}
          </Banner>
        )}
      </div>
    </Dialog>
  )
}
