import { useRef, useState } from 'react'
import { Badge } from '../../core/components/Badge.tsx'
import { Button } from '../../core/components/Button.tsx'
import { StatusLine } from '../../core/components/StatusLine.tsx'
import { TextField } from '../../core/components/TextField.tsx'
import { Dialog } from '../../core/dialogs/Dialog.tsx'
import { FormActions } from '../../core/dialogs/FormActions.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { LinkTarget } from './linkCommands.ts'
import { isValidLinkUrl, normalizeLinkUrl } from './linkUrl.ts'

interface LinkDialogProps {
  readonly target: LinkTarget
  /** `newText` is null where the text is there already. */
  readonly onApply: (url: string, newText: string | null) => void
  readonly onRemove: () => void
  readonly onClose: () => void
}

export function LinkDialog({ target, onApply, onRemove, onClose }: LinkDialogProps) {
  const t = useTranslator()
  const [typedUrl, setTypedUrl] = useState(target.url)
  const [text, setText] = useState('')
  const [wrongField, setWrongField] = useState<keyof typeof ERRORS | null>(null)
  const fields = { url: useRef<HTMLInputElement>(null), text: useRef<HTMLInputElement>(null) }
  const url = normalizeLinkUrl(typedUrl)
  const needsText = !target.url && !target.selectedText

  const apply = () => {
    const wrong = !isValidLinkUrl(url) ? 'url' : needsText && !text.trim() ? 'text' : null
    setWrongField(wrong)
    if (wrong) fields[wrong].current?.focus()
    else onApply(url, needsText ? text.trim() : null)
  }

  return (
    <Dialog
      eyebrow={<Badge className="guide-link-badge">{t('안내문 링크')}</Badge>}
      title={t(target.url ? '링크 수정' : '링크 삽입')}
      closeLabel={t('링크 팝업 닫기')}
      initialFocus={fields.url}
      onSubmit={apply}
      onClose={onClose}
      footer={
        <>
          {target.url && (
            <Button size="md" kind="ghost" className="guide-link-remove" onClick={onRemove}>
              {t('링크 해제')}
            </Button>
          )}
          <FormActions onCancel={onClose}>{t('적용')}</FormActions>
        </>
      }
    >
      <div className="guide-link-fields" onInput={() => setWrongField(null)}>
        {target.selectedText && (
          <dl className="guide-link-selection">
            <dt>{t('선택한 문구')}</dt>
            <dd title={target.selectedText}>{target.selectedText}</dd>
          </dl>
        )}
        <TextField
          ref={fields.url}
          label="URL"
          className="guide-link-url"
          placeholder="https://example.com/docs"
          inputMode="url"
          spellCheck={false}
          value={typedUrl}
          onChange={setTypedUrl}
          isInvalid={wrongField === 'url'}
          hint={url ? t('저장될 주소 {0}', { 0: url }) : NO_HINT_YET}
        />
        {needsText && (
          <TextField
            ref={fields.text}
            label={t('링크 텍스트')}
            placeholder={t('예: 결제 API 문서')}
            value={text}
            onChange={setText}
            isInvalid={wrongField === 'text'}
          />
        )}
        {wrongField && <StatusLine tone="error">{t(ERRORS[wrongField])}</StatusLine>}
      </div>
    </Dialog>
  )
}

const ERRORS = { url: 'URL 형식이 올바르지 않습니다.', text: '링크 텍스트를 입력해 주세요.' }

/** Keeps the line, so that the dialog stands still at the first letter. */
const NO_HINT_YET = '\u00a0'
