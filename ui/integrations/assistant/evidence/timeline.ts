import type { WorkspaceActivity } from '../../../../contract/api/dashboard.ts'
import type { DocumentVersionDetail } from '../../../../contract/api/documents.ts'
import { translate } from '../../../core/language/translate.ts'
import { diffVersions } from './versionChanges.ts'

export type VersionEvidence = ReturnType<typeof buildVersionTimeline>[number]

/** The versions, oldest first, each with who made it and what it changed. */
export function buildVersionTimeline(
  versions: readonly DocumentVersionDetail[],
  events: readonly WorkspaceActivity[],
) {
  const sorted = versions.toSorted((one, other) => one.versionNumber - other.versionNumber)
  return sorted.map((version, index) => {
    const previous = sorted[index - 1]
    return {
      versionId: version.id,
      versionNumber: version.versionNumber,
      published: version.published,
      createdAt: version.createdAt,
      versionComment: version.versionComment,
      publishedAt: version.publishedAt,
      publishedByName: version.publishedByName,
      timeline: timelineOf(version, events),
      provenanceNote: translate(
        'VERSION_CREATED는 공식 버전 저장, DRAFT_SAVED는 변경안 수정, REVIEW_MERGED는 검수 완료·반영, VERSION_PUBLISHED는 배포입니다. 작성자와 검토자를 구분하세요. 과거 기록이 없으면 담당자·시각을 추정하지 마세요.',
      ),
      title: version.title,
      method: version.method,
      endpoint: version.endpoint,
      queryParameterNames: version.queryParameters.map(({ keyName }) => keyName),
      pathParameterNames: version.pathParameters.map(({ keyName }) => keyName),
      changesFromPrevious:
        previous?.versionNumber === version.versionNumber - 1
          ? diffVersions(previous, version)
          : null,
    }
  })
}

/** The version's own events, and those of the drafts that were merged into it. */
function timelineOf({ id }: DocumentVersionDetail, events: readonly WorkspaceActivity[]) {
  const mergedDrafts = events
    .filter(({ versionId, eventType }) => versionId === id && eventType === 'REVIEW_MERGED')
    .flatMap(({ draftId }) => draftId ?? [])
  return events
    .filter(
      ({ versionId, draftId }) =>
        versionId === id || (draftId !== null && mergedDrafts.includes(draftId)),
    )
    .map(({ eventType, actorName, draftAuthorName, createdAt, message }) => ({
      eventType,
      actorName,
      draftAuthorName,
      createdAt,
      message,
    }))
}
