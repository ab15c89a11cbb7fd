import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { JsonToolEditor } from '../editor/JsonToolEditor.tsx'
import type { JsonFormatOptions } from '../formatting/orders.ts'
import { ToolEditorPane } from '../parts/ToolEditorPane.tsx'
import { ToolFeedback } from '../parts/ToolFeedback.tsx'
import { ToolFigures } from '../parts/ToolFigures.tsx'
import { ToolStatus } from '../parts/ToolStatus.tsx'
import { useFormatTool } from '../parts/useFormatTool.ts'
import type { ToolProps } from './DeveloperToolsBody.tsx'
import { JSON_TOOL_SAMPLE } from './samples.ts'

const STRICT: JsonFormatOptions = { kind: 'json', allowJsonLike: false }

export function JsonFormatterTool({ editorHeight, onEdit }: ToolProps) {
  const t = useTranslator()
  const tool = useFormatTool(STRICT, {
    place: 'tools',
    sample: JSON_TOOL_SAMPLE,
    onEdit,
    formatted: () => 'JSON을 정렬했습니다.',
    notFormattable: () => 'JSON 오류를 먼저 확인해 주세요.',
    copied: '정렬된 JSON을 복사했습니다.',
    notCopyable: '정렬 가능한 JSON만 복사할 수 있습니다.',
  })
  return (
    <>
      <ToolEditorPane title={t('JSON 입력')} tool={tool}>
        <JsonToolEditor tool={tool} height={editorHeight} />
      </ToolEditorPane>
      <div className="app-tools-side">
        <ToolFeedback message={tool.message} />
        <ToolStatus
          tool={tool}
          valid={{ title: t('정상 JSON'), pill: 'VALID' }}
          invalidTitle={t('오류 확인')}
          hidesPosition
        />
        <ToolFigures result={tool.result} />
      </div>
    </>
  )
}
