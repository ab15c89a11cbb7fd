import { ListChecks, ScanSearch } from 'lucide-react'
import { useMemo, useState } from 'react'
import { Figure } from '../../../core/components/Figures.tsx'
import { translate } from '../../../core/language/translate.ts'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import type { PasteRule } from '../editor/pasteFormatting.ts'
import { SqlCodeEditor } from '../editor/SqlCodeEditor.tsx'
import type { SqlFormatOptions } from '../formatting/orders.ts'
import { type SqlDialect, sqlDialectLabel } from '../formatting/sqlDialects.ts'
import { useFormatter } from '../formatting/useFormatted.ts'
import { DEFAULT_SQL_OPTIONS, SqlOptions } from '../parts/SqlOptions.tsx'
import { ToolEditorPane } from '../parts/ToolEditorPane.tsx'
import { countFigure, ToolFigures } from '../parts/ToolFigures.tsx'
import { ToolStatus } from '../parts/ToolStatus.tsx'
import { type FormatTool, succeeded, useFormatTool } from '../parts/useFormatTool.ts'
import { PAGE_EDITOR_HEIGHT, PublicToolPage, type ToolIntroduction } from './PublicToolPage.tsx'

const INTRODUCTION: ToolIntroduction = {
  chip: 'SQL Tool',
  keywords: ['SQL Formatter', 'SQL Beautifier', 'SQL 정렬', '쿼리 정리'],
  heading: 'SQL 정리 도구',
  lead: 'SQL을 붙여넣고 DB 종류, 키워드 대소문자, 들여쓰기 기준을 조정해 바로 정렬하세요. 입력값은 브라우저에서 처리됩니다.',
  badges: [
    { label: '자동 DB 감지', icon: ScanSearch },
    { label: '리뷰용 정렬', icon: ListChecks },
  ],
}

const PLACEHOLDER = "SELECT *\nFROM orders\nWHERE status = 'paid'\nORDER BY created_at DESC;"

export function SqlFormatterPage() {
  const t = useTranslator()
  const [options, setOptions] = useState<SqlFormatOptions>({ ...DEFAULT_SQL_OPTIONS, tabWidth: 4 })
  const tool = useFormatTool(options, {
    place: 'page',
    clearQuestion: '입력한 SQL을 모두 지울까요?',
    formatted: ({ language }) =>
      t('{0}으로 정렬했습니다.', { 0: sqlFormatBasisLabel(options, language) }),
    notFormattable: ({ error }) => error?.message ?? 'SQL 문법이나 DB 종류를 먼저 확인해 주세요.',
    copied: '정렬된 SQL을 클립보드에 복사했습니다.',
    notCopyable: '정렬 가능한 SQL만 복사할 수 있습니다.',
  })
  const pasteRule = usePasteRule(options, tool.showMessage)
  const { language, statementCount, joinCount } = tool.result

  const editor = (
    <ToolEditorPane
      title={t('SQL 입력')}
      tool={tool}
      tooltips={{
        format: t('SQL을 DB 종류에 맞춰 정렬'),
        copy: t('정렬된 SQL 복사'),
        clear: t('입력 내용 삭제'),
      }}
    >
      <SqlCodeEditor
        {...tool.editor}
        language={language}
        height={PAGE_EDITOR_HEIGHT}
        formatOnPaste={pasteRule}
        tabSize={options.tabWidth}
        placeholder={PLACEHOLDER}
        captureFindShortcut
      />
    </ToolEditorPane>
  )
  return (
    <PublicToolPage introduction={INTRODUCTION} message={tool.message} editor={editor}>
      <section className="app-tools-card">
        <ToolStatus
          tool={tool}
          valid={{ title: t('정렬 가능'), pill: 'READY' }}
          invalidTitle={t('오류 확인 필요')}
          errorHeading={t('포맷 오류')}
        />
        <ToolFigures result={tool.result}>
          <Figure label="Statements" value={countFigure(statementCount || null)} />
          <Figure label="JOIN" value={countFigure(joinCount || null)} />
        </ToolFigures>
      </section>
      <SqlOptions
        options={options}
        onChange={setOptions}
        basis={sqlFormatBasisLabel(options, language)}
      />
    </PublicToolPage>
  )
}

/** A longer paste waits for the button: two runs of that size at once might exhaust the memory. */
const MOST_PASTED_CHARACTERS = 250_000

/** Has a worker of its own: the check of the whole text would end its run. */
function usePasteRule(options: SqlFormatOptions, show: FormatTool['showMessage']): PasteRule {
  const formatter = useFormatter()
  return useMemo(
    () => ({
      format: async (text) => {
        if (text.length > MOST_PASTED_CHARACTERS) return null
        return (await formatter.format({ text, options })).formatted?.text ?? null
      },
      onFormatted: () => {
        const width = { 0: options.tabWidth }
        show(succeeded(translate('붙여넣은 SQL을 {0} spaces 기준으로 정렬했습니다.', width)))
      },
    }),
    [formatter, options, show],
  )
}

function sqlFormatBasisLabel({ dialect }: SqlFormatOptions, language: SqlDialect): string {
  const text = dialect === 'auto' ? '자동 감지 · {0} 기준' : '{0} 기준'
  return translate(text, { 0: sqlDialectLabel(language) })
}
