import { Check, CircleAlert, CircleDashed } from 'lucide-react'
import { Badge } from '../../../core/components/Badge.tsx'
import { Spinner } from '../../../core/components/Spinner.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import type { FormatError } from '../formatting/orders.ts'
import { CHECKING, type FormatTool } from './useFormatTool.ts'
import './parts.css'

interface ToolStatusProps {
  readonly tool: FormatTool
  readonly valid: { readonly title: string; readonly pill: string }
  readonly invalidTitle: string
  readonly errorHeading?: string
  readonly hidesPosition?: boolean
}

/** Whether the text can be formatted, and why not. */
export function ToolStatus({ tool, valid, invalidTitle, ...errorLook }: ToolStatusProps) {
  const t = useTranslator()
  const { formatted, error } = tool.result
  const unformatted = error
    ? ({ title: invalidTitle, pill: 'ERROR', tone: 'danger', icon: CircleAlert } as const)
    : ({ title: t('입력 대기'), pill: 'EMPTY', tone: 'neutral', icon: CircleDashed } as const)
  const state = formatted ? ({ ...valid, tone: 'success', icon: Check } as const) : unformatted
  return (
    <div className="app-tools-status" aria-busy={tool.isChecking}>
      <p className="app-tools-caption">Status</p>
      <div role="status" className="app-tools-state">
        <strong>{tool.isChecking ? t(CHECKING) : state.title}</strong>
        {tool.isChecking ? (
          <Spinner />
        ) : (
          <Badge tone={state.tone}>
            <state.icon />
            {state.pill}
          </Badge>
        )}
      </div>
      {error && <ErrorBox error={error} {...errorLook} />}
    </div>
  )
}

function ErrorBox({
  error: { message, line, column },
  errorHeading,
  hidesPosition = false,
}: Pick<ToolStatusProps, 'errorHeading' | 'hidesPosition'> & { readonly error: FormatError }) {
  const t = useTranslator()
  const showsPosition = !hidesPosition && line !== null && column !== null
  return (
    <div className="app-tools-error">
      {errorHeading && <strong>{errorHeading}</strong>}
      <p>{t(message)}</p>
      {showsPosition && <strong>{`Line ${line}, Col ${column}`}</strong>}
    </div>
  )
}
