import { useRef } from 'react'
import { StatusLine } from '../../../core/components/StatusLine.tsx'
import { TextField } from '../../../core/components/TextField.tsx'
import { Dialog } from '../../../core/dialogs/Dialog.tsx'
import { FormActions } from '../../../core/dialogs/FormActions.tsx'
import { translate } from '../../../core/language/translate.ts'
import { useAppLanguage } from '../../../core/language/useAppLanguage.ts'
import type { Message } from '../../../core/message.ts'

export interface HeaderTemplateSaveDialogProps {
  readonly templateName: string
  readonly message: Message
  readonly isSaving: boolean
  readonly onTemplateNameChange: (name: string) => void
  readonly onClose: () => void
  readonly onSave: () => void
}

export function HeaderTemplateSaveDialog({
  templateName,
  message,
  isSaving,
  onTemplateNameChange,
  onClose,
  onSave,
}: HeaderTemplateSaveDialogProps) {
  useAppLanguage()
  const nameField = useRef<HTMLInputElement>(null)
  return (
    <Dialog
      eyebrow={translate('헤더 템플릿 저장')}
      title={translate('템플릿 이름 입력')}
      description={translate('같은 이름으로 다시 저장하면 기존 템플릿을 새 내용으로 덮어씁니다.')}
      closeLabel={translate('헤더 템플릿 저장 닫기')}
      initialFocus={nameField}
      isBusy={isSaving}
      onClose={onClose}
      onSubmit={onSave}
      footer={
        <FormActions isBusy={isSaving} busyText={translate('저장 중...')} onCancel={onClose}>
          {translate('템플릿 저장')}
        </FormActions>
      }
    >
      <StatusLine tone={message.tone}>{message.text}</StatusLine>
      <TextField
        ref={nameField}
        label={translate('템플릿명')}
        placeholder={translate('예: 기본 인증 헤더')}
        hint={translate('현재 문서에 입력한 헤더 중 키가 있는 항목만 템플릿에 저장됩니다.')}
        readOnly={isSaving}
        value={templateName}
        onChange={onTemplateNameChange}
      />
    </Dialog>
  )
}
