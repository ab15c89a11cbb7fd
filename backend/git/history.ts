import type { Id } from '../../contract/api/common.ts'
import { recordActivity } from '../activities/rules.ts'
import { type Change, teamOf } from '../base/change.ts'
import { cut, fill } from '../base/text.ts'
import { gitVersionComment } from '../documents/versionComments.ts'
import type { Membership } from '../http/access.ts'
import type { ExistingDocument } from '../imports/compare.ts'
import type { WrittenVersion } from '../imports/write.ts'
import { notify } from '../notifications/rules.ts'
import type { Connection, OpenJob } from './queries.ts'

export interface Commit {
  readonly connection: Connection
  readonly job: OpenJob
  readonly title: string
  /** Who applies an analysis; null for Git on its own. */
  readonly applier: Pick<Membership, 'user' | 'member'> | null
}

const LONGEST_TITLE = 200

/** What the team learns of one commit: activities, entries in the history of reviews, a notification. */
export class History {
  /** The review center knows Git's entries by how their comments begin. */
  readonly comment: string
  readonly #deletionComment: string
  readonly #change: Change
  readonly #commit: Commit
  readonly #hasReviews: boolean
  readonly #saved: WrittenVersion[] = []

  constructor(change: Change, commit: Commit) {
    const { connection, job, title } = commit
    const parts = [connection.branchName, job.commitSha.slice(0, 7), cut(title, LONGEST_TITLE)]
    const origin = parts.filter((part) => part !== '').join(' · ')
    this.comment = gitVersionComment(origin)
    this.#deletionComment = fill('Git에서 삭제된 API · {0}', origin)
    this.#change = change
    this.#commit = commit
    this.#hasReviews =
      change.database.count`
        SELECT scope = 'TEAM' FROM workspaces WHERE id = ${connection.workspaceId}` === 1
  }

  recordVersion(version: WrittenVersion, before: ExistingDocument | undefined) {
    const { id, documentId, title, comment } = version
    this.#saved.push(version)
    this.#addActivity({ title, documentId, versionId: id })
    this.#addReview(documentId, before, comment)
  }

  /** While the document is still there. */
  recordDeletion(document: ExistingDocument) {
    this.#addActivity({ title: document.title })
    this.#addReview(document.id, document, this.#deletionComment)
  }

  notifyTeam() {
    const [first] = this.#saved
    if (!first) return
    const { connection, job, applier } = this.#commit
    const team = teamOf(this.#change.database, connection.workspaceId)
    const others = team.filter((userId) => userId !== applier?.user.id)
    notify(this.#change, others, {
      subject: `git:${job.id}`,
      type: 'DOCUMENT_APPROVED',
      title: first.title,
      message: fill('Git 커밋의 변경으로 문서 {0}건이 반영되었습니다.', this.#saved.length),
      targetWorkspaceId: connection.workspaceId,
      sourceDocumentId: first.documentId,
      publishedDocumentId: null,
      versionNumber: first.versionNumber,
      publishedAt: this.#change.now,
    })
  }

  #addActivity(about: { readonly title: string; documentId?: Id; versionId?: Id }) {
    const { connection, applier } = this.#commit
    recordActivity(this.#change, connection.workspaceId, applier, { kind: 'GIT_APPLIED', ...about })
  }

  /** An approved draft with the document's latest content, hidden from the list of drafts. */
  #addReview(documentId: Id, before: ExistingDocument | undefined, comment: string) {
    if (!this.#hasReviews) return
    const { database, now } = this.#change
    database.run`
      INSERT INTO drafts (workspace_id, kind, author_user_id, status, hidden, source_id,
        source_version_id, source_fingerprint, baseline_version_id, result_id, category_id,
        review_comment, created_at, updated_at, document_type, method, endpoint, title, fingerprint,
        content)
      SELECT workspace_id, 'DOCUMENT', ${this.#commit.applier?.user.id ?? null}, 'MERGED', 1,
        ${before?.id ?? null}, earlier.id, ${before?.fingerprint ?? null}, earlier.id, documents.id,
        documents.category_id, ${comment}, ${now}, ${now}, latest.document_type, latest.method,
        latest.endpoint, latest.title, latest.fingerprint, latest.content
      FROM documents
        JOIN document_versions AS latest
          ON latest.document_id = documents.id AND latest.version_number = latest_version_number
        LEFT JOIN document_versions AS earlier ON earlier.document_id = documents.id
          AND earlier.version_number = ${before?.latestVersionNumber ?? null}
      WHERE documents.id = ${documentId}`
  }
}
