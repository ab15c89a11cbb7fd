/*
 * Takes an email address and a role and sends them as an invitation through the team object. The
 * typed values live here, while progress and the outcome come back through the team's invitation
 * channel, which the invitation list reads too. A successful send empties the form; a failed one
 * leaves the input in place for another try.
 */
import { useRef, useState } from 'react'
import type { InvitationCreateBody } from '../../../contract/api/workspaces.ts'
import { Button } from '../../core/components/Button.tsx'
import { Form } from '../../core/components/Form.tsx'
import { SelectField } from '../../core/components/SelectField.tsx'
import { StatusLine } from '../../core/components/StatusLine.tsx'
import { TextField } from '../../core/components/TextField.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { Team } from '../../core/screens/administration.ts'
import { roleOptions } from '../../core/workspaces/roles.ts'

/**
 * Both the first state of the form and what it returns to after a success, so the role falls back
 * to WORKER as well.
 */
const NOBODY: InvitationCreateBody = { email: '', role: 'WORKER' }

export function InviteForm({ team, isAdmin }: { readonly team: Team; readonly isAdmin: boolean }) {
  const t = useTranslator()
  const emailField = useRef<HTMLInputElement>(null)
  const [{ email, role }, setInvitation] = useState(NOBODY)
  const { running, message } = team.invitationChannel
  // True just for an invitation sent from here. A resend or cancel in the list also disables the
  // submit button, through running !== null, but doesn't make it look busy.
  const isInviting = running?.kind === 'invite'
  const submit = async () => {
    // Surrounding spaces are cut here and not while typing. The reset depends on the result of the
    // invite call, so a refused address stays to be corrected.
    if (await team.invite({ email: email.trim(), role })) setInvitation(NOBODY)
  }
  // With noValidate off, the browser's own checks for "required" and "email" run before submit.
  // While inviting, the email field is read-only instead of disabled, so it can still hold the
  // focus that the button passes to it.
  return (
    <div>
      <Form noValidate={false} className="admin-invite" onSubmit={submit}>
        <TextField
          ref={emailField}
          type="email"
          required
          hideLabel
          label={t('초대할 이메일')}
          placeholder={t('이메일로 멤버 초대')}
          disabled={!isAdmin}
          readOnly={isInviting}
          value={email}
          onChange={(next) => setInvitation({ email: next, role })}
        />
        <SelectField
          hideLabel
          label={t('초대할 역할')}
          options={roleOptions()}
          disabled={!isAdmin}
          busy={isInviting}
          value={role}
          onChange={(next) => setInvitation({ email, role: next })}
        />
        <Button
          type="submit"
          size="md"
          kind="primary"
          disabled={!isAdmin || running !== null || email.trim() === ''}
          busy={isInviting}
          busyText={t('초대 중...')}
          nextFocus={emailField}
        >
          {t('초대 보내기')}
        </Button>
      </Form>
      <p className="admin-note">{t('아직 가입하지 않은 멤버도 이메일로 초대할 수 있습니다.')}</p>
      <StatusLine tone={message.tone}>{t(message.text)}</StatusLine>
    </div>
  )
}
