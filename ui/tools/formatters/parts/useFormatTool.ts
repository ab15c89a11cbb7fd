import { type RefObject, useRef, useState } from 'react'
import type { CodeEditorHandle, EditListener } from '../../../core/codeEditor/useCodeEditor.ts'
import { confirmAction } from '../../../core/dialogs/decisionQueue.ts'
import { useUnsaved } from '../../../core/dialogs/unsavedWork.ts'
import { copyToClipboard } from '../../../core/display/clipboard.ts'
import { errorText } from '../../../core/errorText.ts'
import { translate } from '../../../core/language/translate.ts'
import { failed, muted } from '../../../core/message.ts'
import { type PassingMessage, usePassingMessage } from '../../../core/state/usePassingMessage.ts'
import type { FormatOptions, FormatResult, ResultOf } from '../formatting/orders.ts'
import { type Formatted, useFormatted } from '../formatting/useFormatted.ts'

/** What a tool reports, as Korean source texts. */
interface ToolWords<Result> {
  readonly formatted: (result: Result) => string
  readonly notFormattable: (result: Result) => string
  readonly copied: string
  readonly notCopyable: string
}

type ToolPlace =
  | { readonly place: 'tools'; readonly sample: string; readonly onEdit?: () => void }
  /** A public page begins empty, asks before it clears, and answers typing. */
  | { readonly place: 'page'; readonly clearQuestion: string }

export interface FormatTool<Result extends FormatResult = FormatResult> extends Formatted<Result> {
  /** The properties of the editor. */
  readonly editor: {
    readonly ref: RefObject<CodeEditorHandle | null>
    readonly value: string
    readonly onChange: EditListener
  }
  readonly message: PassingMessage
  readonly showMessage: (message: PassingMessage) => void
  readonly format: () => void
  readonly copy: () => void
  readonly clear: () => void
}

export const CHECKING = '입력 내용을 확인하고 있습니다.'

const PLACES = {
  tools: { messageMs: 2400, copyFailed: '복사에 실패했습니다.' },
  page: { messageMs: 3000, copyFailed: '클립보드 복사에 실패했습니다.' },
}

export function succeeded(text: string): PassingMessage {
  return { text, tone: 'success' }
}

/** The text of a formatter, what is known about it, and the three things that every formatter does. */
export function useFormatTool<Options extends FormatOptions>(
  options: Options,
  setup: ToolWords<ResultOf<Options>> & ToolPlace,
): FormatTool<ResultOf<Options>> {
  const { messageMs, copyFailed } = PLACES[setup.place]
  const ref = useRef<CodeEditorHandle>(null)
  const [value, setValue] = useState(setup.place === 'tools' ? setup.sample : '')
  const [message, showMessage] = usePassingMessage(messageMs)
  const checked = useFormatted(value, options)
  const [isTyped, setTyped] = useState(false)
  // What was pasted is still where it came from.
  useUnsaved(setup.place === 'tools' && isTyped, 'session')

  function onChange(text: string, isTypedText: boolean) {
    setValue(text)
    setTyped(isTypedText)
    if (setup.place === 'tools') setup.onEdit?.()
    else if (message.tone !== 'muted') showMessage(muted(CHECKING))
  }

  function format(result: ResultOf<Options>) {
    if (!result.formatted) return showMessage(failed(setup.notFormattable(result)))
    ref.current?.replaceText(result.formatted.text)
    showMessage(succeeded(setup.formatted(result)))
  }

  async function copy({ formatted }: FormatResult) {
    if (!formatted) return showMessage(failed(setup.notCopyable))
    try {
      await copyToClipboard(formatted.text)
      showMessage(succeeded(setup.copied))
    } catch (failure) {
      showMessage(failed(errorText(failure, copyFailed)))
    }
  }

  async function clear() {
    const isPage = setup.place === 'page'
    if (isPage && !(await confirmAction(translate(setup.clearQuestion)))) return
    ref.current?.replaceText('')
    if (isPage) showMessage(muted('입력 내용을 비웠습니다.'))
  }

  return {
    ...checked,
    editor: { ref, value, onChange },
    message,
    showMessage,
    format: () => checked.withResult(format),
    copy: () => checked.withResult((result) => void copy(result)),
    clear,
  }
}
