import { useMemo } from 'react'
import { translate } from '../../../core/language/translate.ts'
import { useAppLanguage } from '../../../core/language/useAppLanguage.ts'
import { JsonCodeEditor } from '../../jsonEditor/JsonCodeEditor.tsx'
import type { FormatTool } from '../parts/useFormatTool.ts'

interface JsonToolEditorProps {
  readonly tool: FormatTool
  readonly height: string
  readonly placeholder?: string
}

/** The JSON editor, marked with what the worker found. */
export function JsonToolEditor({ tool, height, placeholder }: JsonToolEditorProps) {
  useAppLanguage()
  const { formatted, error } = tool.result
  const errorMessage = translate(error?.message ?? '')
  const validation = useMemo(
    () => ({
      isValid: formatted !== null,
      isEmpty: !formatted && !error,
      errorMessage,
      line: error?.line ?? null,
      column: error?.column ?? null,
    }),
    [formatted, error, errorMessage],
  )
  return (
    <JsonCodeEditor
      {...tool.editor}
      validation={validation}
      minHeight={height}
      maxHeight={height}
      placeholder={placeholder}
      hideFooter
      captureFindShortcut
    />
  )
}
