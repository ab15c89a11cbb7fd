import type { Id } from '../../../contract/api/common.ts'
import { translate } from '../../core/language/translate.ts'
import { pause } from '../pause.ts'

export interface NamedDocument {
  readonly id: Id
  readonly title: string
  readonly endpoint?: string | null
}

/** What the user asked: in words, or with the button that asks about the last API test. */
export interface UserQuestion {
  readonly content: string
  /** Only of the button: the tested document, whatever the words of its text are. */
  readonly testedDocumentId?: Id | null
}

/** The document that a question names. */
export async function documentAskedAbout<Document extends NamedDocument>(
  { content, testedDocumentId }: UserQuestion,
  documents: readonly Document[],
): Promise<Document | null> {
  return testedDocumentId === undefined
    ? await matchDocumentInMessage(content, documents)
    : (documents.find(({ id }) => id === testedDocumentId) ?? null)
}

const SCORE = { wholeTitle: 1000, endpoint: 500, least: 4 }
/** So many documents are looked at before the window gets its turn. */
const PORTION = 1000

/** The one document that a text names; none when two fit equally well. */
export async function matchDocumentInMessage<Document extends NamedDocument>(
  text: string,
  documents: readonly Document[],
): Promise<Document | null> {
  const normalized = normalizeMatchText(text)
  if (!normalized) return null
  const hasWords = searchIn(normalized, ' ')
  const hasPath = searchIn(text, '/')
  let best: Document | null = null
  let bestScore = SCORE.least - 1
  for (const [index, document] of documents.entries()) {
    if (index % PORTION === PORTION - 1) await pause(0)
    const score = scoreOf(document, hasWords, hasPath)
    if (score < bestScore) continue
    best = score > bestScore ? document : null
    bestScore = score
  }
  return best
}

const ID_MENTION =
  /(?:`?문서\s*ID\s*(\d+)\b`?|(?:문서\s*#|documentId(?:\s*[:=])?)\s*(\d+)\b)|문서\s*(\d+)\s*번|(category|workspace)Id(?:\s*[:=])?\s*\d+\b/gi

/** People know documents by title. One pass, so that a title is never taken for an id. */
export function replaceDocumentIdsWithTitles(
  text: string,
  titles: ReadonlyMap<Id, string>,
): string {
  return text.replace(ID_MENTION, (whole, labelled, marked, ordinal, other?: string) => {
    if (other) {
      return translate(other.toLowerCase() === 'category' ? '해당 카테고리' : '현재 워크스페이스')
    }
    const title = titles.get(Number(labelled ?? marked ?? ordinal))
    if (title !== undefined) return translate('‘{0}’ 문서', { 0: title })
    // "문서 3번" may as well mean the third one.
    return ordinal ? whole : translate('해당 문서')
  })
}

type Search = (wanted: string) => boolean

function scoreOf({ title, endpoint }: NamedDocument, hasWords: Search, hasPath: Search): number {
  const name = normalizeMatchText(title)
  if (name && hasWords(name)) return SCORE.wholeTitle + name.length
  if (endpoint && hasPath(endpoint)) return SCORE.endpoint + endpoint.length
  return name
    .split(' ')
    .filter((word) => word.length >= 2 && hasWords(word))
    .reduce((sum, word) => sum + word.length, 0)
}

/** Thousands of names share few pieces: a long pasted text is searched once for each piece. */
function searchIn(text: string, separator: string): Search {
  const known = new Map<string, boolean>()
  const has: Search = (piece) => {
    const isFound = known.get(piece) ?? text.includes(piece)
    known.set(piece, isFound)
    return isFound
  }
  return (wanted) => known.get(wanted) ?? (wanted.split(separator).every(has) && has(wanted))
}

function normalizeMatchText(text: string): string {
  return text
    .toLowerCase()
    .replace(/[^0-9a-z가-힣]+/g, ' ')
    .trim()
}
