import { FileCode2, UserRound } from 'lucide-react'
import { useRef } from 'react'
import type { CurrentUser } from '../../../contract/api/account.ts'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import { Button } from '../../core/components/Button.tsx'
import { Switch } from '../../core/components/Checkbox.tsx'
import { Form } from '../../core/components/Form.tsx'
import { cardClassName } from '../../core/components/SectionCard.tsx'
import { StatusLine } from '../../core/components/StatusLine.tsx'
import { TextField } from '../../core/components/TextField.tsx'
import { accountName } from '../../core/display/accountName.ts'
import { AppLanguageSwitch } from '../../core/language/AppLanguageSwitch.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { isAdminRole } from '../../core/workspaces/roles.ts'
import { SettingsSectionHeader } from './SettingsSectionHeader.tsx'
import { type DisplayName, MAX_NAME_LENGTH } from './useDisplayName.ts'
import type { WritingPolicy } from './useWritingPolicy.ts'

interface GeneralTabProps {
  readonly user: CurrentUser
  readonly workspace: Workspace
  readonly name: DisplayName
  readonly policy: WritingPolicy
}

export function GeneralTab({ user, workspace, name, policy }: GeneralTabProps) {
  const t = useTranslator()
  const nameField = useRef<HTMLInputElement>(null)
  return (
    <div className="admin-stack">
      <Form className={cardClassName('admin-card')} onSubmit={name.save}>
        <SettingsSectionHeader
          icon={UserRound}
          title={t('내 계정')}
          description={t('모든 워크스페이스의 멤버 목록과 공유 화면에 표시되는 이름입니다.')}
        />
        <div className="admin-name">
          <TextField
            ref={nameField}
            label={t('이름')}
            placeholder={t('표시할 이름')}
            maxLength={MAX_NAME_LENGTH}
            hint={accountName(user.username)}
            counter={`${name.text.trim().length}/${MAX_NAME_LENGTH}`}
            readOnly={name.isSaving}
            value={name.text}
            onChange={name.type}
          />
          <Button
            type="submit"
            className="admin-name-save"
            size="md"
            disabled={!name.canSave}
            busy={name.isSaving}
            busyText={t('저장 중...')}
            nextFocus={nameField}
          >
            {t('이름 저장')}
          </Button>
          <StatusLine tone={name.status.tone} className="admin-name-status">
            {t(name.status.text)}
          </StatusLine>
        </div>
      </Form>
      <section className={cardClassName('admin-card')}>
        <div className="admin-language">
          <AppLanguageSwitch />
        </div>
      </section>
      <section className={cardClassName('admin-card')}>
        <SettingsSectionHeader
          icon={FileCode2}
          title={t('작성 정책')}
          description={t('문서 작성 시 사용할 형식을 선택합니다.')}
        />
        <div className="admin-policy">
          <Switch
            className="admin-policy-switch"
            label={t('XML 문서 작성 허용')}
            checked={policy.xmlEnabled}
            disabled={!isAdminRole(workspace.currentUserRole) || policy.isSaving}
            onChange={policy.setXmlEnabled}
          />
          <p className="admin-note">
            {t('XML을 켜면 요청·응답 형식에서 JSON과 XML을 선택할 수 있습니다.')}
          </p>
          <p className="admin-note">
            {t('설정을 꺼도 기존 XML 문서는 버전 이력, 공유함, 공개 뷰어에서 계속 표시됩니다.')}
          </p>
        </div>
      </section>
    </div>
  )
}
