import { type ReactNode, useId, useMemo } from 'react'
import { Badge } from '../../core/components/Badge.tsx'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { nothingLeft } from '../../core/nothingLeft.ts'
import { type ApiExamples, apiExamples } from '../exampleRail/apiExamples.ts'
import { RequestResponseExampleRail } from '../exampleRail/RequestResponseExampleRail.tsx'
import { DocumentPane } from '../pane/DocumentPane.tsx'
import { ApiOverview } from './ApiOverview.tsx'
import { BodyTable } from './BodyTable.tsx'
import { ErrorResponseList } from './ErrorResponseList.tsx'
import { FoldingCard } from './FoldingCard.tsx'
import { HeaderTable } from './HeaderTable.tsx'
import { type ParameterRows, ParameterSection, ParameterTables } from './ParameterTables.tsx'
import type { ReadingDocument } from './readingDocument.ts'
import type { ReadingPlace } from './readingPlaces.ts'
import './ApiReading.css'

interface ApiReadingProps {
  readonly document: ReadingDocument
  readonly place: ReadingPlace
  readonly strip: ReactNode
  readonly railNote?: ReactNode
  readonly onTest?: () => void
}

/** The sections of an API document beside its examples. */
export function ApiReading({ document, place, strip, railNote, onTest }: ApiReadingProps) {
  useAppLanguage()
  const pageId = useId()
  const untitledError = translate(place.untitledError)
  const examples = useMemo(() => apiExamples(document, untitledError), [document, untitledError])
  const sections = apiSections(document, examples, place)
    .filter(({ isShown }) => isShown)
    .map((section) => ({ ...section, id: `${pageId}-${section.name}` }))
  return (
    <DocumentPane
      strip={strip}
      rail={
        <RequestResponseExampleRail
          examples={examples}
          links={place.hasRailLinks ? sections : undefined}
          note={railNote ?? (place.railNote && translate(place.railNote))}
          onTest={onTest}
        />
      }
    >
      {sections.map(({ id, isCard, content }) => (
        <div
          key={id}
          id={id}
          className={joinClassNames('docs-reading-section', isCard && 'is-card')}
        >
          {content}
        </div>
      ))}
    </DocumentPane>
  )
}

interface Section {
  readonly name: string
  /** Of its link in the rail. */
  readonly label: string
  readonly isShown: boolean
  /** Cards that follow each other stand closer than sections do. */
  readonly isCard?: boolean
  readonly content: ReactNode
}

/** Without what the strip shows, what the examples' URL is made of, and what only the other types have. */
type Described = Omit<
  ReadingDocument,
  'title' | 'documentType' | 'baseUrl' | 'endpoint' | 'content'
>

/** In the order of the page. One list for the page and its links, so that no link leads nowhere. */
function apiSections(document: Described, examples: ApiExamples, place: ReadingPlace): Section[] {
  const { headersTitle, openAtFirst } = place
  const {
    method,
    description,
    pathParameters,
    queryParameters,
    headers,
    requestBodyFormat,
    requestBodyRaw,
    requestFields,
    responseBodyFormat,
    responseBodyRaw,
    responseFields,
    errorResponses,
    ...others
  } = document
  nothingLeft(others)
  return [
    {
      name: 'overview',
      label: translate('개요'),
      isShown: true,
      content: (
        <ApiOverview
          url={examples.endpoint}
          method={method}
          description={description.trim()}
          place={place}
        />
      ),
    },
    ...parameterSections(pathParameters, queryParameters, place),
    {
      name: 'headers',
      isCard: true,
      label: translate('요청 헤더'),
      isShown: headers.length > 0,
      content: (
        <HeaderTable
          title={translate(headersTitle)}
          rows={headers}
          isOpenAtFirst={openAtFirst.headers}
        />
      ),
    },
    {
      name: 'request',
      isCard: true,
      label: translate('요청 본문'),
      isShown: examples.request.body !== '',
      content: (
        <FoldingCard
          title={translate('요청 본문')}
          right={<Badge>{examples.requestFormat}</Badge>}
          isOpenAtFirst={openAtFirst.request}
        >
          <BodyTable
            format={requestBodyFormat}
            raw={requestBodyRaw}
            fields={requestFields}
            emptyXmlText={translate('등록된 요청 XML 구조가 없습니다.')}
          />
        </FoldingCard>
      ),
    },
    {
      name: 'response',
      isCard: true,
      label: translate('응답 본문'),
      isShown:
        responseBodyFormat === 'JSON' ? responseFields.length > 0 : examples.responseBody !== '',
      content: (
        <FoldingCard
          title={translate('응답 본문')}
          right={
            <>
              <Badge tone="success">{translate('200 성공')}</Badge>
              <Badge>{responseBodyFormat}</Badge>
            </>
          }
          isOpenAtFirst={openAtFirst.response}
        >
          <BodyTable
            format={responseBodyFormat}
            raw={responseBodyRaw}
            fields={responseFields}
            emptyXmlText={translate('등록된 응답 XML 구조가 없습니다.')}
          />
        </FoldingCard>
      ),
    },
    {
      name: 'errors',
      label: translate('오류 응답::many'),
      isShown: errorResponses.length > 0,
      content: (
        <ErrorResponseList
          responses={errorResponses}
          format={responseBodyFormat}
          isOpenAtFirst={openAtFirst.errors}
        />
      ),
    },
  ]
}

function parameterSections(
  path: ParameterRows,
  query: ParameterRows,
  { parameters }: ReadingPlace,
): Section[] {
  if (parameters === 'together') {
    const content = <ParameterTables path={path} query={query} />
    const isShown = path.length + query.length > 0
    return [{ name: 'parameters', label: translate('파라미터'), isShown, content }]
  }
  return [
    { name: 'path-parameters', label: translate('경로 파라미터'), rows: path },
    { name: 'query-parameters', label: translate('쿼리 파라미터'), rows: query },
  ].map(({ name, label, rows }) => ({
    name,
    label,
    isShown: rows.length > 0,
    content: <ParameterSection title={label} rows={rows} />,
  }))
}
