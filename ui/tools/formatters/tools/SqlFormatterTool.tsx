import { Download } from 'lucide-react'
import { useState } from 'react'
import { Button } from '../../../core/components/Button.tsx'
import { todayDateKey } from '../../../core/display/dates.ts'
import { saveFile } from '../../../core/files/saveFile.ts'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { failed } from '../../../core/message.ts'
import { SqlCodeEditor } from '../editor/SqlCodeEditor.tsx'
import type { FormatResult } from '../formatting/orders.ts'
import { sqlDialectLabel } from '../formatting/sqlDialects.ts'
import { DEFAULT_SQL_OPTIONS, SqlOptions } from '../parts/SqlOptions.tsx'
import { ToolEditorPane } from '../parts/ToolEditorPane.tsx'
import { ToolFeedback } from '../parts/ToolFeedback.tsx'
import { ToolFigures } from '../parts/ToolFigures.tsx'
import { ToolStatus } from '../parts/ToolStatus.tsx'
import { succeeded, useFormatTool } from '../parts/useFormatTool.ts'
import type { ToolProps } from './DeveloperToolsBody.tsx'
import { SQL_TOOL_SAMPLE } from './samples.ts'

export function SqlFormatterTool({ editorHeight, onEdit }: ToolProps) {
  const t = useTranslator()
  const [options, setOptions] = useState(DEFAULT_SQL_OPTIONS)
  const tool = useFormatTool(options, {
    place: 'tools',
    sample: SQL_TOOL_SAMPLE,
    onEdit,
    formatted: ({ language }) =>
      t(
        options.dialect === 'auto'
          ? '자동 감지 · {0} 기준으로 정렬했습니다.'
          : '{0} 기준으로 정렬했습니다.',
        {
          0: sqlDialectLabel(language),
        },
      ),
    notFormattable: ({ error }) => error?.message ?? 'SQL 문법이나 DB 종류를 확인해 주세요.',
    copied: '정렬된 SQL을 복사했습니다.',
    notCopyable: '정렬 가능한 SQL만 복사할 수 있습니다.',
  })

  function download({ formatted }: FormatResult) {
    if (!formatted) return tool.showMessage(failed('정렬 가능한 SQL만 다운로드할 수 있습니다.'))
    const file = new Blob([formatted.text], { type: 'text/sql;charset=utf-8' })
    saveFile(`quorvane-sql-${todayDateKey()}.sql`, file)
    tool.showMessage(succeeded('SQL 파일 다운로드를 시작했습니다.'))
  }

  const downloadButton = (
    <Button
      icon={Download}
      disabled={!tool.result.formatted}
      onClick={() => tool.withResult(download)}
    >
      {t('다운로드')}
    </Button>
  )
  return (
    <>
      <ToolEditorPane title={t('SQL 입력')} tool={tool} moreButtons={downloadButton}>
        <SqlCodeEditor {...tool.editor} language={tool.result.language} height={editorHeight} />
      </ToolEditorPane>
      <div className="app-tools-side">
        <ToolFeedback message={tool.message} />
        <ToolStatus
          tool={tool}
          valid={{ title: t('정렬 가능'), pill: 'READY' }}
          invalidTitle={t('오류 확인')}
        />
        <ToolFigures result={tool.result} />
        <SqlOptions options={options} onChange={setOptions} />
      </div>
    </>
  )
}
