import { useRef } from 'react'
import { inputClassName } from '../../../core/components/Field.tsx'
import { MarkedText } from '../../../core/components/MarkedText.tsx'
import { StatusLine } from '../../../core/components/StatusLine.tsx'
import { useSelectionAtFirstFocus } from '../../../core/components/TextField.tsx'
import { Dialog } from '../../../core/dialogs/Dialog.tsx'
import { FormActions } from '../../../core/dialogs/FormActions.tsx'
import { translate } from '../../../core/language/translate.ts'
import { useAppLanguage } from '../../../core/language/useAppLanguage.ts'
import { withinSentence } from '../../../core/language/withinSentence.ts'
import type { Message } from '../../../core/message.ts'
import './SampleImportDialog.css'

export interface SampleImportDialogProps {
  readonly targetLabel: string
  readonly isResponse: boolean
  readonly draft: string
  /** Differs from the text that the dialog began with. */
  readonly isTyped: boolean
  readonly message: Message
  readonly onDraftChange: (draft: string) => void
  readonly onClose: () => void
  readonly onImport: () => void
}

export function JsonSampleImportDialog(props: SampleImportDialogProps) {
  useAppLanguage()
  const member = {
    memberId: 'MBR-001',
    name: translate('김민지'),
    profile: { email: 'minji@example.com' },
  }
  return (
    <SampleImportDialog
      {...props}
      eyebrow={translate('JSON 붙여넣기')}
      title={translate('{0} 테이블 초안 생성', { 0: withinSentence(props.targetLabel) })}
      notes={[
        translate(
          '실제 요청/응답 JSON을 붙여넣으면 필드명, 타입, 예시 값이 표에 채워지고 기존 본문 필드는 교체됩니다.',
        ),
        translate(
          '객체와 배열 루트를 지원합니다. 배열 루트는 `[]` 행 아래에 하위 필드를 만듭니다.',
        ),
      ]}
      closeLabel={translate('JSON 불러오기 닫기')}
      placeholder={JSON.stringify(props.isResponse ? [member] : member, null, 2)}
      importLabel={translate('테이블 초안 만들기')}
    />
  )
}

export function XmlSampleImportDialog(props: SampleImportDialogProps) {
  useAppLanguage()
  return (
    <SampleImportDialog
      {...props}
      eyebrow={translate('XML 불러오기')}
      title={translate('{0} 트리 생성', { 0: withinSentence(props.targetLabel) })}
      notes={[
        translate(
          'XML을 붙여넣으면 요소, 속성, 텍스트, CDATA를 분석해 문서 트리 구조로 변환하고 기존 XML 구조는 교체됩니다.',
        ),
        translate('루트 요소가 있는 well-formed XML만 바로 가져올 수 있습니다.'),
      ]}
      closeLabel={translate('XML 불러오기 닫기')}
      placeholder={`<request>
  <member id="MBR-001">
    <name>${translate('김민지')}</name>
  </member>
</request>`}
      importLabel={translate('XML 트리 만들기')}
    />
  )
}

interface SampleDialogTexts {
  readonly eyebrow: string
  readonly title: string
  readonly notes: readonly string[]
  readonly closeLabel: string
  readonly placeholder: string
  readonly importLabel: string
}

function SampleImportDialog({
  draft,
  isTyped,
  message,
  onDraftChange,
  onClose,
  onImport,
  ...texts
}: SampleImportDialogProps & SampleDialogTexts) {
  const sampleField = useRef<HTMLTextAreaElement>(null)
  const selectAtFirst = useSelectionAtFirstFocus()
  return (
    <Dialog
      width="choices"
      eyebrow={texts.eyebrow}
      title={texts.title}
      description={<MarkedText>{texts.notes.join('\n')}</MarkedText>}
      closeLabel={texts.closeLabel}
      initialFocus={sampleField}
      needsAnswer={isTyped}
      onClose={onClose}
      onSubmit={onImport}
      footer={<FormActions onCancel={onClose}>{texts.importLabel}</FormActions>}
    >
      <StatusLine tone={message.tone}>{message.text}</StatusLine>
      <textarea
        ref={sampleField}
        aria-label={texts.eyebrow}
        className={inputClassName('md', 'docs-source-text', 'docs-sample-source')}
        spellCheck={false}
        placeholder={texts.placeholder}
        value={draft}
        onFocus={selectAtFirst}
        onChange={({ currentTarget }) => onDraftChange(currentTarget.value)}
      />
    </Dialog>
  )
}
