import type { Category } from '../../../contract/api/categories.ts'
import type { DocumentSummary } from '../../../contract/api/documents.ts'
import type { ImportPreview } from '../../../contract/api/imports.ts'

/** `openapi` also takes Swagger 2.0, `quorvane` is the product's own JSON export. */
export type ImportSourceKind = 'openapi' | 'postman' | 'quorvane'

/** The category for documents without one, until the user names another: one in a team, whatever its languages. */
export const UNCATEGORIZED_NAME = '미분류'

/** What the user gives to an import. Text and URL exclude each other. */
export interface ImportSource {
  readonly kind: ImportSourceKind
  readonly content: string
  /** Empty when the text was typed. */
  readonly fileName: string
  /** Only for `openapi`. */
  readonly sourceUrl: string
  readonly uncategorizedCategoryName: string
}

export const EMPTY_SOURCE: ImportSource = {
  kind: 'openapi',
  content: '',
  fileName: '',
  sourceUrl: '',
  uncategorizedCategoryName: UNCATEGORIZED_NAME,
}

/** A URL counts only where it can be typed; it waits there while another type is tried. */
export function hasImportInput({ kind, content, sourceUrl }: ImportSource): boolean {
  return /\S/.test(content) || (kind === 'openapi' && /\S/.test(sourceUrl))
}

export function uncategorizedNameOf({
  uncategorizedCategoryName,
}: Pick<ImportSource, 'uncategorizedCategoryName'>): string {
  return uncategorizedCategoryName.trim() || UNCATEGORIZED_NAME
}

/** The workspace that an import goes to. */
export interface ImportWorkspace {
  readonly workspaceId: number
  readonly categories: readonly Category[]
  readonly documents: readonly DocumentSummary[]
}

export interface ImportOutcome {
  readonly message: string
  /** What to open, when the workspace has it: the draft, else the document, else the category. */
  readonly draftId?: number
  readonly documentId: number | null
  readonly categoryId?: number
}

/** How one kind of source is analysed and imported. */
export interface ImportFormat {
  /** The backend analyses the whole source, which may have only so many bytes. */
  readonly isSentWhole: boolean
  readonly preview: (
    source: ImportSource,
    workspace: ImportWorkspace,
    signal?: AbortSignal,
  ) => Promise<ImportPreview>
  readonly describePreview: (preview: ImportPreview) => string
  readonly commit: (
    source: ImportSource,
    workspace: ImportWorkspace,
    confirmed: ImportPreview,
  ) => Promise<ImportOutcome>
  /** For a source in which nothing is written. */
  readonly emptySource: () => string
  /** For failures without a message of their own. */
  readonly previewFailure: () => string
  readonly commitFailure: () => string
}
