import { memo, type ReactElement } from 'react'
import type { Category } from '../../../contract/api/categories.ts'
import type { Id } from '../../../contract/api/common.ts'
import {
  type DocumentBody,
  type DocumentStatus,
  EMPTY_DOCUMENT,
} from '../../../contract/api/documents.ts'
import type { BodyFormat, HeaderRow } from '../../../contract/api/rows.ts'
import { Badge } from '../../core/components/Badge.tsx'
import {
  bodyFormatLabel,
  documentStatusLabel,
  documentTypeLabel,
} from '../../core/display/documentLabels.ts'
import { MethodBadge } from '../../core/display/MethodBadge.tsx'
import { useAppLanguage, useTranslator } from '../../core/language/useAppLanguage.ts'
import { nothingLeft } from '../../core/nothingLeft.ts'
import { categoryPathNames } from '../../model/categoryTree.ts'
import { documentStatusTone } from '../strip/statusBadges.ts'
import { BodyFieldRowsDiff, HeaderRowsDiff, ParameterRowsDiff } from './DiffTables.tsx'
import { DIFF_PLACES, type DiffPlace } from './diffPlaces.ts'
import { ErrorResponsesDiff } from './ErrorResponsesDiff.tsx'
import { GuideContentDiff } from './GuideContentDiff.tsx'
import { InterfaceDocumentDiff } from './InterfaceDocumentDiff.tsx'
import {
  DiffChips,
  DiffSection,
  DiffStack,
  DiffTiles,
  DiffTitle,
  DiffValueTile,
  hasChanged,
  InlineValueDiff,
  Replacement,
} from './marks.tsx'
import { RawTextDiff } from './RawTextDiff.tsx'
import './DocumentVersionDiff.css'

/** One state of a document: a version, a draft, or what a commit would make of it. */
export interface DocumentSnapshot extends DocumentBody {
  readonly status: DocumentStatus
  /** The document's own headers, where `headers` may hold more. */
  readonly documentHeaders?: readonly HeaderRow[]
  readonly categoryId?: Id | null
}

interface DocumentVersionDiffProps {
  readonly current: DocumentSnapshot
  /** Without one nothing is marked. Before a new document stands `blankSnapshot(current)`. */
  readonly previous?: DocumentSnapshot | null
  /** The text of the first chip. */
  readonly contextLabel: string
  /** Where the page names the document itself, only another title is shown. */
  readonly showTitle?: boolean
  /** To name another category; left out for partners, whom it does not concern. */
  readonly categories?: readonly Category[]
  readonly place?: DiffPlace
}

/** A whole document of any type, with what changed since `previous` marked. */
export const DocumentVersionDiff = memo(function DocumentVersionDiff({
  current,
  previous,
  contextLabel,
  showTitle = true,
  categories,
  place = 'versions',
}: DocumentVersionDiffProps) {
  useAppLanguage()
  const compared: Compared = { current, previous: previous ?? undefined, place }
  const title = { value: current.title, previousValue: previous?.title }
  const isApi = current.documentType === 'API'
  return (
    <DiffStack>
      <DiffChips>
        <Badge tone="accent">{contextLabel}</Badge>
        {isApi ? (
          <ApiChips {...compared} />
        ) : (
          <Badge>{documentTypeLabel(current.documentType)}</Badge>
        )}
      </DiffChips>
      {(showTitle || hasChanged(title)) && <DiffTitle {...title} />}
      {categories && <CategoryChange {...compared} categories={categories} />}
      {isApi && (
        <p className="review-endpoint">
          <InlineValueDiff value={current.endpoint} previousValue={previous?.endpoint} />
        </p>
      )}
      {(current.description || previous) && (
        <p className="review-text">
          <InlineValueDiff value={current.description} previousValue={previous?.description} />
        </p>
      )}
      <BodyDiff {...compared} />
    </DiffStack>
  )
})

/** The state before a document existed: against it, all of its content is added. */
export function blankSnapshot(document: DocumentSnapshot): DocumentSnapshot {
  const { documentType, status, method, requestBodyFormat, responseBodyFormat } = document
  return {
    ...EMPTY_DOCUMENT,
    documentType,
    status,
    // Beside what was added, these would only say that they have changed.
    method,
    requestBodyFormat,
    responseBodyFormat,
  }
}

interface Compared {
  readonly current: DocumentSnapshot
  readonly previous: DocumentSnapshot | undefined
  readonly place: DiffPlace
}

function CategoryChange({
  current,
  previous,
  categories,
}: Compared & { readonly categories: readonly Category[] }) {
  const t = useTranslator()
  if (!previous || previous.categoryId === current.categoryId) return null
  const nameOf = ({ categoryId = null }: DocumentSnapshot) => {
    if (categoryId === null) return t('미분류')
    const path = categoryPathNames(categories, categoryId).join(' / ')
    return path || t('카테고리 #{0}', { 0: categoryId })
  }
  return (
    <DiffTiles>
      <DiffValueTile
        isWide
        label={t('카테고리')}
        value={nameOf(current)}
        previousValue={nameOf(previous)}
      />
    </DiffTiles>
  )
}

function ApiChips({ current, previous, place }: Compared) {
  useAppLanguage()
  const method = <MethodBadge method={current.method} size="detail" />
  return (
    <>
      {previous?.method && previous.method !== current.method ? (
        <Replacement
          before={<MethodBadge method={previous.method} size="detail" />}
          after={method}
        />
      ) : (
        method
      )}
      {DIFF_PLACES[place].showsStatusCode ? (
        <Badge>{current.status}</Badge>
      ) : (
        <Badge tone={documentStatusTone(current.status)}>
          {documentStatusLabel(current.status)}
        </Badge>
      )}
    </>
  )
}

function BodyDiff(compared: Compared): ReactElement {
  const { current, previous, place } = compared
  const contents = { content: current.content, previousContent: previous?.content }
  switch (current.documentType) {
    case 'TEXT':
      return <GuideContentDiff {...contents} place={place} />
    case 'INTERFACE':
      return <InterfaceDocumentDiff {...contents} description={current.description} />
    case 'API':
      return <ApiDiff {...compared} />
  }
}

/** Without what stands above, and what only the other types have. */
type Described = Omit<
  DocumentSnapshot,
  | 'title'
  | 'categoryId'
  | 'documentType'
  | 'method'
  | 'endpoint'
  | 'description'
  | 'status'
  | 'content'
>

interface ApiDiffProps {
  readonly current: Described
  readonly previous: Described | undefined
  readonly place: DiffPlace
}

function ApiDiff({ current, previous, place }: ApiDiffProps) {
  const t = useTranslator()
  const {
    pathParameters,
    queryParameters,
    headers,
    documentHeaders = headers,
    requestBodyFormat,
    requestBodyRaw,
    requestFields,
    responseBodyFormat,
    responseBodyRaw,
    responseFields,
    errorResponses,
    ...others
  } = current
  nothingLeft(others)
  const previousHeaders = previous?.documentHeaders ?? previous?.headers
  const counts = (rows: readonly unknown[], previousRows: readonly unknown[] | undefined) => ({
    isCount: true,
    value: t('{0}개', { 0: rows.length }),
    previousValue: previousRows && t('{0}개', { 0: previousRows.length }),
  })
  return (
    <>
      <DiffTiles>
        <DiffValueTile
          label={t('경로 파라미터')}
          {...counts(pathParameters, previous?.pathParameters)}
        />
        <DiffValueTile
          label={t('쿼리 파라미터')}
          {...counts(queryParameters, previous?.queryParameters)}
        />
        <DiffValueTile label={t('요청 헤더')} {...counts(documentHeaders, previousHeaders)} />
        <DiffValueTile
          label={t('오류 응답::many')}
          {...counts(errorResponses, previous?.errorResponses)}
        />
        <FormatChange
          label={t('요청 본문 형식')}
          format={requestBodyFormat}
          previousFormat={previous?.requestBodyFormat}
        />
        <FormatChange
          label={t('응답 본문 형식')}
          format={responseBodyFormat}
          previousFormat={previous?.responseBodyFormat}
        />
      </DiffTiles>
      <ParameterRowsDiff
        title={t('경로 파라미터')}
        rows={pathParameters}
        previousRows={previous?.pathParameters}
        place={place}
      />
      <ParameterRowsDiff
        title={t('쿼리 파라미터')}
        rows={queryParameters}
        previousRows={previous?.queryParameters}
        place={place}
      />
      <DiffSection title={t('요청 헤더')}>
        <HeaderRowsDiff rows={documentHeaders} previousRows={previousHeaders} place={place} />
      </DiffSection>
      <BodyFieldRowsDiff
        title={t('요청 본문 필드')}
        rows={requestFields}
        previousRows={previous?.requestFields}
        place={place}
      />
      <RawTextDiff
        title={t('요청 본문 원문')}
        value={requestBodyRaw}
        previousValue={previous?.requestBodyRaw}
      />
      <BodyFieldRowsDiff
        title={t('응답 본문 필드')}
        rows={responseFields}
        previousRows={previous?.responseFields}
        place={place}
      />
      <RawTextDiff
        title={t('응답 본문 원문')}
        value={responseBodyRaw}
        previousValue={previous?.responseBodyRaw}
      />
      <ErrorResponsesDiff
        rows={errorResponses}
        previousRows={previous?.errorResponses}
        place={place}
      />
    </>
  )
}

interface FormatChangeProps {
  readonly label: string
  readonly format: BodyFormat
  readonly previousFormat: BodyFormat | undefined
}

/** A body without fields or text has nothing else that would show this change. */
function FormatChange({ label, format, previousFormat = format }: FormatChangeProps) {
  useAppLanguage()
  if (previousFormat === format) return null
  return (
    <DiffValueTile
      isWide
      label={label}
      value={bodyFormatLabel(format)}
      previousValue={bodyFormatLabel(previousFormat)}
    />
  )
}
