import type { Id } from '../../../../contract/api/common.ts'
import type { WorkspaceActivity } from '../../../../contract/api/dashboard.ts'
import type { DocumentVersion, DocumentVersionDetail } from '../../../../contract/api/documents.ts'
import {
  getDocument,
  getDocumentVersion,
  listDocumentVersions,
} from '../../../core/api/documents.ts'
import { translate } from '../../../core/language/translate.ts'
import type { NamedDocument } from '../documentNames.ts'
import { namedVersionNumbers } from '../words.ts'
import { type AiDocumentSummary, summarizeDocumentForAi } from './summary.ts'
import { buildVersionTimeline, type VersionEvidence } from './timeline.ts'
import { jsonLength } from './trim.ts'

export interface DocumentEvidence {
  readonly documentId: Id
  readonly title: string
  readonly current: AiDocumentSummary | null
  /** Oldest first. */
  readonly versions: readonly VersionEvidence[]
  readonly historyComplete: boolean
  readonly limitations: readonly string[]
}

const VERSIONS = { most: 20, atOnce: 4, byEvents: 6 }
const SIZE = { whole: 24_000, current: 6000, cut: 22_000 }
const BONUS = { namedVersion: 1000, namedRemoval: 500 }

/** What could not be read becomes a limitation, so that missing is not taken for absent. */
export async function collectDocumentEvidence(
  { id, title }: NamedDocument,
  message: string,
  events: readonly WorkspaceActivity[],
): Promise<DocumentEvidence> {
  const [detail, listed] = await Promise.all([
    getDocument(id, { fresh: true }).catch(() => null),
    listDocumentVersions(id).catch(() => null),
  ])
  const read = await readVersions(id, chooseVersions(listed ?? [], message, events))
  const historyComplete = read.length === listed?.length
  const historyLimitation = listed
    ? '일부 버전만 확인했습니다. 연속된 버전 사이에서 확인된 변경만 설명할 수 있습니다.'
    : '버전 이력을 불러오지 못했습니다. 삭제 여부와 변경 시점을 단정할 수 없습니다.'
  const evidence = {
    documentId: id,
    title,
    current: detail && summarizeDocumentForAi(detail),
    versions: buildVersionTimeline(read, events),
    historyComplete,
    limitations: [
      ...(detail ? [] : [translate('현재 문서 상세를 불러오지 못했습니다.')]),
      ...(historyComplete ? [] : [translate(historyLimitation)]),
    ],
  }
  return jsonLength(evidence) > SIZE.whole ? cutToSize(evidence, message) : evidence
}

/** First those that the question or an event names, each with the one before it; then the newest. */
function chooseVersions(
  listed: readonly DocumentVersion[],
  message: string,
  events: readonly WorkspaceActivity[],
): DocumentVersion[] {
  const newestFirst = listed.toSorted((one, other) => other.versionNumber - one.versionNumber)
  const eventful = new Set(events.map(({ versionId }) => versionId))
  const byEvents = newestFirst
    .filter(({ id }) => eventful.has(id))
    .slice(0, VERSIONS.byEvents)
    .map(({ versionNumber }) => versionNumber)
  const wanted = new Set(
    [...namedVersionNumbers(message), ...byEvents].flatMap((number) => [number, number - 1]),
  )
  return [
    ...newestFirst.filter(({ versionNumber }) => wanted.has(versionNumber)),
    ...newestFirst.filter(({ versionNumber }) => !wanted.has(versionNumber)),
  ].slice(0, VERSIONS.most)
}

async function readVersions(documentId: Id, versions: readonly DocumentVersion[]) {
  const read: DocumentVersionDetail[] = []
  for (let start = 0; start < versions.length; start += VERSIONS.atOnce) {
    const batch = await Promise.all(
      versions
        .slice(start, start + VERSIONS.atOnce)
        .map(({ id }) => getDocumentVersion(documentId, id, { fresh: true }).catch(() => null)),
    )
    read.push(...batch.filter((version) => version !== null))
  }
  return read
}

function cutToSize(evidence: DocumentEvidence, message: string): DocumentEvidence {
  const current = jsonLength(evidence.current) > SIZE.current ? null : evidence.current
  let room = SIZE.cut - jsonLength({ ...evidence, current, versions: [] })
  const kept = new Set<VersionEvidence>()
  const ranked = evidence.versions.toSorted(
    (one, other) => relevanceOf(other, message) - relevanceOf(one, message),
  )
  for (const version of ranked) {
    const length = jsonLength(version)
    if (length > room) continue
    room -= length
    kept.add(version)
  }
  return {
    ...evidence,
    current,
    versions: evidence.versions.filter((version) => kept.has(version)),
    historyComplete: false,
    limitations: [
      ...evidence.limitations,
      translate(
        '문맥 크기 제한으로 일부 상세·이력이 생략되었습니다. 누락 항목의 부재를 단정하지 마세요.',
      ),
    ],
  }
}

function relevanceOf({ versionNumber, changesFromPrevious }: VersionEvidence, message: string) {
  const removed = changesFromPrevious?.queryParameters.removed ?? []
  return (
    versionNumber +
    (message.includes(`v${versionNumber}`) ? BONUS.namedVersion : 0) +
    (removed.some((name) => message.includes(name)) ? BONUS.namedRemoval : 0)
  )
}
