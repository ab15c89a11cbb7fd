import type { CSSProperties, ReactNode } from 'react'
import { EditorWaiting } from '../../core/codeEditor/EditorWaiting.tsx'
import { Badge } from '../../core/components/Badge.tsx'
import { LatePart } from '../../core/components/LatePart.tsx'
import { TypeAhead } from '../../core/components/TypeAhead.tsx'
import { focusRegion } from '../../core/keyboard/focusRegion.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import type { JsonEditorSurfaceProps, JsonVerdict } from './JsonEditorSurface.tsx'
import { loadJsonEditor } from './loadJsonEditor.ts'
import './JsonCodeEditor.css'
import '../../core/components/StatusLine.css'

interface JsonCodeEditorProps extends JsonEditorSurfaceProps {
  /** CSS lengths; a text higher than `maxHeight` scrolls. */
  readonly minHeight?: string
  readonly maxHeight?: string
  readonly helperText?: ReactNode
  /** Leaves out the verdict and the helper text. */
  readonly hideFooter?: boolean
}

/** An editor for JSON text. Its owner keeps the text and checks it with `validateJson`. */
export function JsonCodeEditor({
  minHeight = '22rem',
  maxHeight,
  helperText,
  hideFooter = false,
  ...editor
}: JsonCodeEditorProps) {
  const { validation } = editor
  const heights = {
    '--code-editor-min-height': minHeight,
    '--code-editor-max-height': maxHeight,
  } as CSSProperties
  return (
    <div className="app-code-editor" style={heights}>
      <LatePart load={loadJsonEditor} waiting={<Waiting />} faultClassName="app-code-editor-failed">
        {(Editor) => <Editor {...editor} />}
      </LatePart>
      {!hideFooter && (
        <>
          <Verdict validation={validation} />
          {helperText && <p className="app-code-editor-hint">{helperText}</p>}
        </>
      )}
    </div>
  )
}

/** Whoever presses here wants the caret. The frame keeps the focus for the editor, since this goes. */
function Waiting() {
  useAppLanguage()
  const label = translate('편집기를 불러오는 중입니다...')
  return (
    <>
      <TypeAhead label={label} />
      <EditorWaiting
        label={label}
        tabIndex={-1}
        onFocus={(event) => focusRegion(event.currentTarget.parentElement)}
      />
    </>
  )
}

function Verdict({ validation }: { readonly validation: JsonVerdict }) {
  useAppLanguage()
  const { isValid, isEmpty, errorMessage, line, column } = validation
  return (
    <div className="app-code-editor-verdict">
      {isValid && <Badge tone="success">{translate('유효한 JSON')}</Badge>}
      {!isValid && isEmpty && <Badge>{translate('본문 없음')}</Badge>}
      {!isValid && !isEmpty && <Badge tone="danger">{translate('JSON 오류')}</Badge>}
      <span className={isValid ? undefined : 'app-status-error'}>
        {isValid ? translate('2 spaces 기준으로 자동 정렬됩니다.') : errorMessage}
      </span>
      {line !== null && column !== null && (
        <Badge tone="outline">{`Line ${line}, Col ${column}`}</Badge>
      )}
    </div>
  )
}
