/*
 * Renders the form that invites one person by email into a workspace. The typed address and the
 * chosen role live with the caller: edits go out through onChange and come back as the invitation
 * prop, so only the field's error is local state. Submitting normalizes and checks the address,
 * closes the dialog and then hands the record over. How the request went comes back as message,
 * which is shown here whenever the dialog is open.
 */
import { useRef, useState } from 'react'
import type { InvitationCreateBody } from '../../../contract/api/workspaces.ts'
import { Badge } from '../../core/components/Badge.tsx'
import { Banner } from '../../core/components/Banner.tsx'
import { SelectField } from '../../core/components/SelectField.tsx'
import { TextField } from '../../core/components/TextField.tsx'
import { Dialog } from '../../core/dialogs/Dialog.tsx'
import { FormActions } from '../../core/dialogs/FormActions.tsx'
import { isEmailAddress } from '../../core/emailAddress.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import type { Message } from '../../core/message.ts'
import { ROLE_DESCRIPTIONS } from '../../core/workspaces/roleDescriptions.ts'
import { getRoleLabel, roleOptions } from '../../core/workspaces/roles.ts'
import './workspaceDialogs.css'

interface WorkspaceInviteDialogProps {
  readonly workspaceName: string
  /**
   * While true, both fields are disabled and submit returns early, so a second invitation cannot
   * start during the first.
   */
  readonly isInviting: boolean
  /**
   * An empty text means that there is nothing to tell and leaves the banner out.
   */
  readonly message: Message
  /** What was typed so far; it outlives a closed dialog and a failed invitation. */
  readonly invitation: InvitationCreateBody
  /**
   * Gets the whole record with the address exactly as typed, neither trimmed nor in lower case.
   */
  readonly onChange: (invitation: InvitationCreateBody) => void
  /**
   * Gets the normalized address, and is called after onClose.
   */
  readonly onSubmit: (invitation: InvitationCreateBody) => void
  readonly onClose: () => void
}

export function WorkspaceInviteDialog({
  workspaceName,
  isInviting,
  message,
  invitation,
  onChange,
  onSubmit,
  onClose,
}: WorkspaceInviteDialogProps) {
  useAppLanguage()
  const emailField = useRef<HTMLInputElement>(null)
  const [error, setError] = useState('')
  const { role } = invitation
  const submit = () => {
    const email = invitation.email.trim().toLowerCase()
    // Spaces alone count as empty, as they do for the footer's isEmpty, and end here without an
    // error.
    if (isInviting || !email) return
    if (!isEmailAddress(email)) {
      setError(translate('이메일 형식으로 입력해 주세요.'))
      return
    }
    // The dialog is gone before the request starts, so its outcome has to be told elsewhere unless
    // the dialog is opened again. Nothing typed is lost by this, because the caller owns the
    // invitation.
    onClose()
    onSubmit({ email, role })
  }
  return (
    <Dialog
      eyebrow="Workspace Invite"
      title={translate('워크스페이스 초대')}
      description={translate('{0}에 참여할 멤버를 이메일로 초대하고 권한을 바로 지정합니다.', {
        0: workspaceName,
      })}
      closeLabel={translate('워크스페이스 초대 닫기')}
      initialFocus={emailField}
      isBusy={isInviting}
      onClose={onClose}
      onSubmit={submit}
      footer={
        <FormActions
          isBusy={isInviting}
          busyText={translate('초대 중...')}
          isEmpty={invitation.email.trim() === ''}
          onCancel={onClose}
        >
          {translate('초대 보내기')}
        </FormActions>
      }
    >
      <div className="app-dialog-stack">
        <section className="app-dialog-notes">
          <h3>{translate('초대 정보 입력')}</h3>
          <p>{translate('이메일과 권한만 정하면 즉시 초대 대기 상태를 만들 수 있습니다.')}</p>
        </section>
        <TextField
          ref={emailField}
          label={translate('초대 이메일')}
          type="email"
          autoComplete="email"
          placeholder="name@example.com"
          error={error}
          disabled={isInviting}
          value={invitation.email}
          onChange={(email) => {
            // The spread keeps the chosen role. The old error goes with the text it was about; the
            // new text is not checked before the next submit.
            onChange({ ...invitation, email })
            setError('')
          }}
        />
        <SelectField
          label={translate('권한')}
          options={roleOptions()}
          disabled={isInviting}
          value={role}
          onChange={(next) => onChange({ ...invitation, role: next })}
        />
        <Banner
          title={`${translate('선택된 권한')} · ${getRoleLabel(role)}`}
          action={<Badge tone="accent">{translate('초대 즉시 적용')}</Badge>}
        >
          {ROLE_DESCRIPTIONS[role]}
        </Banner>
        {message.text !== '' && (
          <Banner
            tone={message.tone === 'error' ? 'danger' : 'info'}
            title={message.tone === 'error' ? translate('초대 처리 실패') : translate('처리 결과')}
          >
            {translate(message.text)}
          </Banner>
        )}
        <section className="app-dialog-notes">
          <h3>{translate('초대 안내')}</h3>
          <ul>
            <li>
              {translate(
                '가입 전 사용자는 같은 이메일로 가입한 뒤 초대함에서 바로 확인할 수 있습니다.',
              )}
            </li>
            <li>
              {translate(
                '권한을 미리 구분해 두면 문서 작성, 검토, 운영 관리를 빠르게 나눌 수 있습니다.',
              )}
            </li>
          </ul>
        </section>
      </div>
    </Dialog>
  )
}
