import { Crosshair, ShieldCheck } from 'lucide-react'
import { Figure, Figures } from '../../../core/components/Figures.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { JSON_TOOL_KEYWORDS } from '../../../model/json/toolKeywords.ts'
import { JsonToolEditor } from '../editor/JsonToolEditor.tsx'
import type { JsonFormatOptions, JsonFormatResult } from '../formatting/orders.ts'
import { ToolEditorPane } from '../parts/ToolEditorPane.tsx'
import { countFigure, linesFigure, ToolFigures } from '../parts/ToolFigures.tsx'
import { ToolStatus } from '../parts/ToolStatus.tsx'
import { useFormatTool } from '../parts/useFormatTool.ts'
import { ProductLink, type Visitor } from './ProductLink.tsx'
import { PAGE_EDITOR_HEIGHT, PublicToolPage, type ToolIntroduction } from './PublicToolPage.tsx'

const INTRODUCTION: ToolIntroduction = {
  chip: 'JSON Tool',
  keywords: JSON_TOOL_KEYWORDS,
  heading: 'JSON 정리 도구',
  lead: 'JSON 또는 JSON-like 객체/배열을 붙여넣고 정렬, 검증, 복사를 한 화면에서 처리하세요. 입력값은 브라우저에서 처리됩니다.',
  badges: [
    { label: '서버 전송 없음', icon: ShieldCheck },
    { label: '라인·컬럼 오류 표시', icon: Crosshair },
  ],
}

const LENIENT: JsonFormatOptions = { kind: 'json', allowJsonLike: true }
const JSON_LIKE_NOTE = 'JSON-like 입력 감지됨 · JSON으로 변환'
const PLACEHOLDER = JSON.stringify(
  { openapi: '3.0.3', info: { title: 'Partner API', version: '1.0.0' } },
  null,
  2,
)

export function JsonFormatterPage({ isAuthenticated }: Visitor) {
  const t = useTranslator()
  const tool = useFormatTool(LENIENT, {
    place: 'page',
    clearQuestion: '입력한 JSON을 모두 지울까요?',
    formatted: ({ isJsonLike }) =>
      isJsonLike ? JSON_LIKE_NOTE : '2 spaces 기준으로 정렬했습니다.',
    notFormattable: () => 'JSON 오류를 먼저 해결해 주세요.',
    copied: '정렬된 JSON을 클립보드에 복사했습니다.',
    notCopyable: '유효한 JSON만 정렬본으로 복사할 수 있습니다.',
  })
  const { result } = tool

  const editor = (
    <ToolEditorPane
      title={t('JSON 입력')}
      tool={tool}
      tooltips={{
        format: t('JSON을 2 spaces 기준으로 정렬'),
        copy: t('정렬된 JSON 복사'),
        clear: t('입력 내용 삭제'),
      }}
    >
      <JsonToolEditor tool={tool} height={PAGE_EDITOR_HEIGHT} placeholder={PLACEHOLDER} />
    </ToolEditorPane>
  )
  return (
    <PublicToolPage introduction={INTRODUCTION} message={tool.message} editor={editor}>
      <section className="app-tools-card">
        <ToolStatus
          tool={tool}
          valid={
            result.isJsonLike
              ? { title: t('JSON-like 입력 감지됨'), pill: 'JSON-LIKE' }
              : { title: t('정상 JSON'), pill: 'VALID' }
          }
          invalidTitle={t('오류 확인 필요')}
          errorHeading={t('파싱 오류')}
        />
        {result.isJsonLike && <p className="app-tools-note">{t(JSON_LIKE_NOTE)}</p>}
        <ToolFigures result={result} />
      </section>
      <ApiSpecCard spec={result.spec} isAuthenticated={isAuthenticated} />
      <StructureCard result={result} />
    </PublicToolPage>
  )
}

function ApiSpecCard({ spec, isAuthenticated }: Visitor & Pick<JsonFormatResult, 'spec'>) {
  const t = useTranslator()
  return (
    <section className="app-tools-card app-tools-spec" data-tone={spec?.tone}>
      <h2>{t('API 스펙 감지')}</h2>
      {spec ? (
        <div>
          <strong>{t(spec.label)}</strong>
          <p>{t(spec.description)}</p>
          <ProductLink isAuthenticated={isAuthenticated} />
        </div>
      ) : (
        <p>{t('OpenAPI, Swagger, Postman Collection JSON을 붙여넣으면 스펙 후보를 표시합니다.')}</p>
      )}
    </section>
  )
}

function StructureCard({ result: { counts, formatted } }: { readonly result: JsonFormatResult }) {
  const t = useTranslator()
  return (
    <section className="app-tools-card">
      <h2>{t('구조 요약')}</h2>
      <Figures size="sm">
        <Figure label="Object" value={countFigure(counts?.objectCount)} />
        <Figure label="Array" value={countFigure(counts?.arrayCount)} />
        <Figure label="Key" value={countFigure(counts?.keyCount)} />
        <Figure label="Value" value={countFigure(counts?.valueCount)} />
        <Figure label="Depth" value={countFigure(counts?.maxDepth)} />
        <Figure label={t('정렬 줄 수')} value={linesFigure(formatted?.lines)} />
      </Figures>
    </section>
  )
}
