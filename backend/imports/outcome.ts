import type { Id } from '../../contract/api/common.ts'
import { EMPTY_DOCUMENT } from '../../contract/api/documents.ts'
import type { ImportChangeStatus } from '../../contract/api/imports.ts'
import type { WorkspaceRole } from '../../contract/api/workspaces.ts'
import { mergeDocument } from '../../contract/merge/mergeDocument.ts'
import { REMARK, type WordsOf, wordsWithout } from '../../contract/merge/words.ts'
import { Rights } from '../base/rights.ts'
import { documentComparison } from '../content/documentChanges.ts'
import { fromStored, type StoredContent, toStored } from '../content/stored.ts'
import type { Reader } from '../database/database.ts'
import { type ImportBase, READING, readImportBase } from '../documents/importBases.ts'
import { readDocument } from '../documents/queries.ts'
import { withoutRemarks } from './remarks.ts'

/** A document, or a draft of a new one, that a file describes. */
export interface Described extends ImportBase {
  /** Null for a draft. */
  readonly id: Id | null
  /** Null for a document. */
  readonly draftId: Id | null
  readonly fingerprint: string
  readonly openDraftCount: number
}

/** What becomes of it. */
export interface Outcome {
  readonly changeStatus: Exclude<ImportChangeStatus, 'UNCHANGED'>
  readonly changedSections: readonly string[]
  /** Those in which the file's text takes the place of what people have changed. */
  readonly replacedSections: readonly string[]
  /** Whose open drafts stand in the way. */
  readonly draftAuthors: readonly string[]
  readonly result: Result
}

/** A preview needs no more than the fingerprint. */
interface Result {
  readonly fingerprint: string
  readonly stored: () => StoredContent
}

export interface Source {
  /** What a tool says of the code is worded anew each time, so it never takes the place of a person's text. */
  readonly isAnalysis: boolean
  /** Who may only propose changes; null for an official import. */
  readonly proposerId: Id | null
}

/** Null when it stays as it is. Whoever imports the same file again reads no content. */
export function outcomeOf(
  database: Reader,
  described: Described,
  file: StoredContent,
  source: Source,
): Outcome | null {
  const { fingerprint, baseFingerprint } = described
  if (file.fingerprint === fingerprint || file.fingerprint === baseFingerprint) return null
  const current = readCurrent(database, described)
  const { result, replaced } =
    fingerprint === baseFingerprint
      ? { result: asResult(takeOver(file, current)), replaced: [] }
      : merge(database, described, file, current, source)
  const changedSections = documentComparison.changedSections(fingerprint, result.fingerprint)
  if (changedSections.length === 0) return null
  const draftAuthors = findAuthorsInTheWay(database, described, current, result, source)
  // A proposed document is an open draft of the importer's own.
  const isTaken = described.id === null || draftAuthors.length > 0
  return {
    changeStatus: isTaken ? 'CONFLICT' : 'CHANGED',
    changedSections,
    replacedSections: documentComparison.sectionsOf(replaced),
    draftAuthors,
    result,
  }
}

/** For a document that nobody has changed: only what is laid out anew and says the same stays as it is. */
function takeOver(file: StoredContent, current: string): StoredContent {
  const before: Readonly<Record<string, unknown>> = JSON.parse(current)
  const after: typeof before = JSON.parse(file.content)
  const kept = Object.entries(before).filter(([name, value]) => isLaidOutAnew(value, after[name]))
  if (kept.length === 0) return file
  return toStored(fromStored(JSON.stringify({ ...after, ...Object.fromEntries(kept) })))
}

function isLaidOutAnew(before: unknown, after: unknown): boolean {
  const [one = '', other = ''] = [before, after].map((value) => JSON.stringify(value))
  // The words take long, and most texts differ in more than blanks.
  const isWorthReading = one !== other && one.replace(BLANKS, '') === other.replace(BLANKS, '')
  return isWorthReading && wordsOf(before) === wordsOf(after)
}

/** As a JSON text has them. */
const BLANKS = /\s+|(?:\\[nrt])+/g

const wordsOf = wordsWithout('ALL')

/** The same, with remarks set apart: "HTTP 201." is no text of the file. */
const remarksApart =
  (words: WordsOf): WordsOf =>
  (value) => {
    const said = typeof value === 'string' ? withoutRemarks(value) : value
    return said === value ? words(value) : `${words(said)}${REMARK}${words(value)}`
  }

const fileWordsOf = remarksApart(wordsOf)
/** A draft that only breaks lines anew would later bring the old text back. */
const draftWordsOf = remarksApart(wordsWithout('AROUND'))

const isOldReading = (reading: number | null) => reading !== null && reading !== READING

/** Everything that people have changed stays where the file says the same as the last one. */
function merge(
  database: Reader,
  { baseId, baseReading }: Described,
  file: StoredContent,
  current: string,
  { isAnalysis }: Source,
) {
  const [said, stands] = [fromStored(file.content), fromStored(current)]
  const base =
    baseId === null
      ? { ...EMPTY_DOCUMENT, documentType: stands.documentType }
      : readImportBase(database, baseId)
  if (isAnalysis || isOldReading(baseReading)) {
    const { content } = mergeDocument(base, stands, said, wordsOf)
    return { result: asResult(takeOver(toStored(content), current)), replaced: [] }
  }
  const { content, replaced } = mergeDocument(base, said, stands, fileWordsOf)
  const fingerprint = documentComparison.fingerprint(content)
  return { result: { fingerprint, stored: () => toStored(content, fingerprint) }, replaced }
}

function asResult(stored: StoredContent): Result {
  return { fingerprint: stored.fingerprint, stored: () => stored }
}

/** JSON text. */
function readCurrent(database: Reader, { id, draftId }: Described): string {
  if (id !== null) return readDocument(database, id).content
  return database.only<{ content: string }>`SELECT content FROM drafts WHERE id = ${draftId}`
    .content
}

interface OpenDraft {
  readonly authorId: Id
  readonly authorName: string
  readonly memberId: Id
  readonly role: WorkspaceRole
  readonly isWaiting: 0 | 1
  readonly hasChanges: 0 | 1
  readonly content: string
  /** Of the version that it was written on. */
  readonly sourceContent: string
}

/**
 * Who changes the same thing in an open draft, or would get a second one. What was rejected, or is by somebody who may
 * edit nothing any longer, counts again when a review is asked for. What former members left behind never does: nobody
 * goes on with it.
 */
function findAuthorsInTheWay(
  database: Reader,
  { id, openDraftCount, baseReading }: Described,
  current: string,
  result: Result,
  { proposerId }: Source,
): readonly string[] {
  if (id === null || openDraftCount === 0) return []
  const drafts = database.all<OpenDraft>`
    SELECT author_user_id AS authorId, display_name AS authorName, members.id AS memberId, role,
      status = 'REVIEW_REQUESTED' AS isWaiting,
      drafts.fingerprint <> source_fingerprint AS hasChanges, drafts.content,
      versions.content AS sourceContent
    FROM drafts JOIN document_versions AS versions ON versions.id = source_version_id
      JOIN members ON members.workspace_id = drafts.workspace_id AND user_id = author_user_id
      JOIN accounts ON accounts.id = user_id
    WHERE source_id = ${id} AND kind = 'DOCUMENT' AND is_open
      AND (status <> 'REJECTED' OR user_id = ${proposerId})
    ORDER BY drafts.id`.filter(
    ({ memberId, role, isWaiting }) =>
      isWaiting || new Rights(database, memberId, role).anywhere('edit'),
  )
  const own = drafts.filter(({ authorId }) => authorId === proposerId)
  if (own.length > 0) return own.map(({ authorName }) => authorName)
  // What differs may be no more than the newer reading. A draft stays, and tells what it replaces.
  if (isOldReading(baseReading)) return []
  const [before, after] = [fromStored(current), fromStored(result.stored().content)]
  return drafts.flatMap(({ authorName, hasChanges, content, sourceContent }) => {
    if (!hasChanges) return []
    const draft = mergeDocument(fromStored(sourceContent), fromStored(content), before).content
    const { replaced } = mergeDocument(before, after, draft, draftWordsOf)
    return replaced.length > 0 ? authorName : []
  })
}
