import type { CSSProperties, ReactNode } from 'react'
import { Badge } from '../../core/components/Badge.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import {
  JsonEditorSurface,
  type JsonEditorSurfaceProps,
  type JsonVerdict,
} from './JsonEditorSurface.tsx'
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
      <JsonEditorSurface {...editor} />
      {!hideFooter && (
        <>
          <Verdict validation={validation} />
          {helperText && <p className="app-code-editor-hint">{helperText}</p>}
        </>
      )}
    </div>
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
