import { ArrowUp } from 'lucide-react'
import type { KeyboardEvent, RefObject } from 'react'
import type { Id } from '../../../../contract/api/common.ts'
import { Button } from '../../../core/components/Button.tsx'
import { Form } from '../../../core/components/Form.tsx'
import { isComposing } from '../../../core/keyboard/isComposing.ts'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { useUnsentText } from '../../../core/state/unsentTexts.ts'
import { questionKey } from '../questionKey.ts'
import '../../../core/components/Field.css'

interface QuestionFormProps {
  readonly workspaceId: Id
  readonly box: RefObject<HTMLTextAreaElement | null>
  readonly isBusy: boolean
  /** Answers whether the question was taken. */
  readonly onSend: (text: string) => boolean
  /** Ends the open question and gives its text; null while that can't be done. */
  readonly onTakeBack: (() => string) | null
}

export function QuestionForm({ workspaceId, box, isBusy, onSend, onTakeBack }: QuestionFormProps) {
  const t = useTranslator()
  const [text, setText] = useUnsentText(questionKey(workspaceId))
  const isEmpty = !text.trim()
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
    <Form className="ai-form" onSubmit={send}>
      <textarea
        ref={box}
        className="app-input app-textarea"
        rows={2}
        placeholder={invitation}
        aria-label={invitation}
        // Not `disabled`: the caret waits here for the next question.
        readOnly={isBusy}
        aria-disabled={isBusy}
        value={text}
        onChange={(event) => setText(event.currentTarget.value)}
        onKeyDown={sendOnEnter}
      />
      {onTakeBack ? (
        <Button
          key="cancel"
          className="ai-form-cancel"
          nextFocus={box}
          onClick={() =>
            setText([onTakeBack(), text].filter((part) => part.trim() !== '').join('\n\n'))
          }
        >
          {t('취소')}
        </Button>
      ) : (
        <Button
          key="send"
          kind="primary"
          className="ai-form-send"
          icon={ArrowUp}
          aria-label={t('메시지 보내기')}
          title={t('메시지 보내기')}
          disabled={isBusy || isEmpty}
          nextFocus={box}
          type="submit"
        />
      )}
    </Form>
  )
}
