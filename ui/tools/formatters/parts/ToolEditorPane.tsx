import { Copy, Eraser, TextAlignStart } from 'lucide-react'
import type { ReactNode } from 'react'
import { Button } from '../../../core/components/Button.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import type { FormatTool } from './useFormatTool.ts'
import './parts.css'

interface ToolEditorPaneProps {
  readonly title: string
  readonly tool: FormatTool
  readonly tooltips?: Readonly<Record<'format' | 'copy' | 'clear', string>>
  readonly moreButtons?: ReactNode
  /** The editor. */
  readonly children: ReactNode
}

export function ToolEditorPane({
  title,
  tool,
  tooltips,
  moreButtons,
  children,
}: ToolEditorPaneProps) {
  const t = useTranslator()
  const isUnformatted = tool.result.formatted === null
  const isBlank = !/\S/.test(tool.editor.value)
  return (
    <section className="app-tools-editor">
      <header>
        <h2>{title}</h2>
        <Button
          kind="ghost"
          icon={Eraser}
          title={tooltips?.clear}
          disabled={isBlank}
          onClick={tool.clear}
        >
          {t('초기화::input')}
        </Button>
        {moreButtons}
        <Button icon={Copy} title={tooltips?.copy} disabled={isUnformatted} onClick={tool.copy}>
          {t('복사')}
        </Button>
        <Button
          kind="primary"
          icon={TextAlignStart}
          title={tooltips?.format}
          disabled={isUnformatted}
          onClick={tool.format}
        >
          {t('정렬')}
        </Button>
      </header>
      {children}
    </section>
  )
}
