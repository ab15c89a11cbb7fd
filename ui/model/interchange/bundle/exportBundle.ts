import type { DocumentBodyInput, DocumentStatus } from '../../../../contract/api/documents.ts'
import type {
  BodyFieldRowBody,
  BodyFormat,
  ErrorResponseBody,
  FieldType,
  HeaderRowBody,
  HttpMethod,
  ParameterRowBody,
} from '../../../../contract/api/rows.ts'

/** Names the file format. Files of users carry both values: they can't change. */
export const EXPORT_FORMAT_ID = 'quorvane-shared-documents'
export const EXPORT_FORMAT_VERSION = 1

/**
 * The product's own JSON export: published API documents with the categories they sit in.
 *
 * It holds no ids of the workspace it came from. Texts that nobody filled in are null.
 */
export interface ExportBundle {
  readonly format: typeof EXPORT_FORMAT_ID
  readonly version: typeof EXPORT_FORMAT_VERSION
  readonly exportedAt: string
  readonly source: ExportSource
  readonly categories: readonly ExportCategory[]
  readonly uncategorizedDocuments: readonly ExportDocument[]
}

export type ExportSourceType = 'DOCUMENT' | 'CATEGORY'

export interface ExportSource {
  readonly type: ExportSourceType
  readonly workspaceName: string
  readonly label: string
  readonly categoryPath: readonly string[]
  readonly documentCount: number
}

export interface ExportCategory {
  /** Names from the root. */
  readonly path: readonly string[]
  readonly baseUrl: string | null
  readonly guideContent: string | null
  readonly headers: readonly ExportHeader[]
  readonly documents: readonly ExportDocument[]
}

/**
 * `Holds` names what a part of the file takes over from the application. A member that is new there is `unknown` here,
 * and an error wherever it is read, until it has a line of its own. The files of users lack it: it has to be one that
 * may be left out.
 */
type Holds<Whole> = Readonly<Record<keyof Whole, unknown>>

/** The format knows only API documents. */
export interface ExportDocument extends Holds<Omit<DocumentBodyInput, 'documentType' | 'content'>> {
  readonly title: string
  readonly description: string | null
  readonly method: HttpMethod
  readonly endpoint: string
  readonly status: DocumentStatus
  readonly pathParameters: readonly ExportParameter[]
  readonly queryParameters: readonly ExportParameter[]
  readonly headers: readonly ExportHeader[]
  readonly requestBodyFormat: BodyFormat
  readonly requestBodyRaw: string | null
  readonly requestFields: readonly ExportField[]
  readonly responseBodyFormat: BodyFormat
  readonly responseBodyRaw: string | null
  readonly responseFields: readonly ExportField[]
  readonly errorResponses: readonly ExportErrorResponse[]
  readonly publishedAt: string | null
  readonly versionNumber: number | null
}

export interface ExportParameter extends Holds<ParameterRowBody> {
  readonly keyName: string
  /** Files may name types that the application doesn't know. */
  readonly dataType: string
  readonly required: boolean
  readonly exampleValue: string | null
  readonly defaultValue: string | null
  readonly enumValues: string | null
  readonly description: string | null
  readonly sortOrder: number
}

export interface ExportHeader extends Holds<HeaderRowBody> {
  readonly keyName: string
  readonly valueExample: string | null
  readonly description: string | null
  readonly sortOrder: number
}

/** As everywhere, a flat list of these is a tree: children follow their parent one deeper. */
export interface ExportField extends Holds<BodyFieldRowBody> {
  readonly fieldName: string
  readonly type: FieldType
  readonly required: boolean
  readonly exampleValue: string | null
  readonly defaultValue: string | null
  readonly enumValues: string | null
  readonly description: string | null
  readonly length: string | null
  readonly depth: number
  readonly sortOrder: number
}

export interface ExportErrorResponse extends Holds<ErrorResponseBody> {
  readonly statusCode: number | null
  readonly title: string | null
  readonly description: string | null
  readonly sortOrder: number
  readonly fields: readonly ExportField[]
  readonly bodyRaw: string | null
}

export function blankToNull(text: string | null | undefined): string | null {
  return text?.trim() || null
}
