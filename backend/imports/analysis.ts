import type { DocumentBodyInput } from '../../contract/api/documents.ts'
import { failure } from '../base/errors.ts'
import { cut } from '../base/text.ts'
import { countRows, isTooLarge } from '../content/size.ts'
import { LARGEST_BODY } from '../http/body.ts'
import { LONGEST_LINE } from '../http/input.ts'
import type { Warnings } from './warnings.ts'

/** What an imported file describes, whatever its format. */
export interface Analysis {
  readonly detectedFormat: string
  readonly documentTitle: string
  readonly version: string | null
  readonly serverUrl: string | null
  /** Those that receive a document, in the order of their first one. */
  readonly categories: readonly ImportedCategory[]
  readonly operations: readonly ImportedOperation[]
  /** Paths that lie in another file, or one of their operations does. */
  readonly unreadPaths?: readonly string[]
  readonly warnings: Warnings
}

export interface ImportedCategory {
  /** Names from the root. */
  readonly path: readonly string[]
  /** Markup, as the file has it. */
  readonly description: string
}

export interface ImportedOperation {
  /** Empty for an operation without a category. */
  readonly categoryPath: readonly string[]
  /** Where it is called; null when the file doesn't say. */
  readonly serverUrl: string | null
  readonly content: DocumentBodyInput
  readonly unread?: Unread
}

/** What of an operation lies in another file, at least in part. */
export interface Unread {
  readonly parts: ReadonlySet<OperationPart>
  /** The names of those whose schema lies there. */
  readonly parameters: ReadonlySet<string>
  readonly fields: UnreadFields
  /** What describes the operation if its response has a body there. */
  readonly descriptionWithBody: string
}

export type OperationPart = 'parameters' | 'parameterSchemas' | 'request' | 'response' | 'errors'

/** Rows of bodies, and the lists in which some are missing. */
export type UnreadFields = WeakSet<object>

export const MOST_OPERATIONS = 5000

const MOST_ROWS = 1_000_000

/** Ends an analysis that would fill the memory: a short file can describe more than anybody could store. */
export class SizeLimit {
  #rows = 0

  count(content: DocumentBodyInput) {
    this.#rows += countRows(content)
    if (this.#rows > MOST_ROWS) throw failure('TOO_LARGE')
  }
}

/** Within the limits of a save, or nobody could save it again; null for what cutting doesn't help. */
export function fitted(content: DocumentBodyInput): DocumentBodyInput | null {
  const shortened = { ...content, title: cut(content.title, LONGEST_LINE) }
  return isTooLarge(shortened) || lettersIn(shortened) > LARGEST_BODY.large ? null : shortened
}

/** References can repeat one long text in every row. */
function lettersIn(value: unknown): number {
  if (typeof value === 'string') return value.length
  if (typeof value !== 'object' || value === null) return 0
  return Object.values(value).reduce((sum: number, member) => sum + lettersIn(member), 0)
}

export const LONGEST_NAME = 120

/** Names from files are cut to what a category may have. */
export function categoryName(name: string): string {
  return cut(name.trim(), LONGEST_NAME).trim()
}

export const pathKey = (path: readonly string[]): string => JSON.stringify(path)
