import { ArrowUp } from 'lucide-react'
import { type KeyboardEvent, type RefObject, useState } from 'react'
import { Button } from '../../../core/components/Button.tsx'
import { useHeldWindow } from '../../../core/dialogs/unsavedWork.ts'
import { isComposing } from '../../../core/keyboard/isComposing.ts'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import '../../../core/components/Field.css'

interface QuestionFormProps {
  readonly box: RefObject<HTMLTextAreaElement | null>
  readonly isBusy: boolean
  /** Answers whether the question was taken. */
  readonly onSend: (text: string) => boolean
}

/** The host passes on no more than this. */
const LONGEST_QUESTION = 8000

export function QuestionForm({ box, isBusy, onSend }: QuestionFormProps) {
  const t = useTranslator()
  const [text, setText] = useState('')
  const isEmpty = !text.trim()
  useHeldWindow(!isEmpty)
  const send = () => {
    if (onSend(text)) setText('')
  }
  const sendOnEnter = (event: KeyboardEvent) => {
    if (event.key !== 'Enter' || event.shiftKey || isComposing(event)) return
    event.preventDefault()
    send()
  }
  const invitation = t('문서 수정이나 API 오류를 물어보세요')
  return (
    <div className="ai-form">
      <textarea
        ref={box}
        className="app-input app-textarea"
        rows={2}
        maxLength={LONGEST_QUESTION}
        placeholder={invitation}
        aria-label={invitation}
        // Not `disabled`: the caret waits here for the next question.
        readOnly={isBusy}
        aria-disabled={isBusy}
        value={text}
        onChange={(event) => setText(event.currentTarget.value)}
        onKeyDown={sendOnEnter}
      />
      <Button
        kind="primary"
        className="ai-form-send"
        icon={ArrowUp}
        aria-label={t('메시지 보내기')}
        title={t('메시지 보내기')}
        disabled={isBusy || isEmpty}
        nextFocus={box}
        onClick={send}
      />
    </div>
  )
}
