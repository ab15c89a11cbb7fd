import type { Id, Time } from '../../contract/api/common.ts'
import type { Change } from '../base/change.ts'
import { list } from '../database/database.ts'

/** The API that a file describes, by its title and the address of its server; null for what it doesn't say. */
export interface Origin {
  readonly apiTitle: string | null
  readonly apiServer: string | null
}

export interface KeptOrigin extends Origin {
  /** When the first file, push or analysis of the API came. */
  readonly apiSince: Time
}

/** Lets the next file of the same API find these documents, wherever the team puts them. */
export function keepOrigin(
  { database }: Change,
  documentIds: readonly Id[],
  { apiTitle, apiServer, apiSince }: KeptOrigin,
) {
  database.run`
    UPDATE documents SET api_title = coalesce(${apiTitle}, api_title),
      api_server = coalesce(${apiServer}, api_server),
      api_since = coalesce(api_since, ${apiSince})
    WHERE id IN (SELECT value FROM json_each(${list(documentIds)}))
      AND (api_title IS NOT coalesce(${apiTitle}, api_title)
        OR api_server IS NOT coalesce(${apiServer}, api_server) OR api_since IS NULL)`
}

/**
 * What came later, as by an analysis, and stands wholly in a file of this API is part of it. Larger parts are found by
 * themselves, and may be services that one file puts together.
 */
export function joinLaterParts(
  { database }: Change,
  workspaceId: Id,
  documentIds: readonly Id[],
  apiSince: Time,
) {
  database.run`
    UPDATE documents SET api_since = ${apiSince}
    WHERE workspace_id = ${workspaceId} AND api_since IN (
      SELECT api_since FROM documents
      WHERE workspace_id = ${workspaceId} AND api_since > ${apiSince}
      GROUP BY api_since
      HAVING min(id IN (SELECT value FROM json_each(${list(documentIds)}))) AND count(*) < 4)`
}

export function keepDraftOrigin(
  { database }: Change,
  draftIds: readonly Id[],
  { apiTitle, apiServer, apiSince }: KeptOrigin,
) {
  database.run`
    UPDATE drafts SET api_title = ${apiTitle}, api_server = ${apiServer}, api_since = ${apiSince}
    WHERE id IN (SELECT value FROM json_each(${list(draftIds)}))`
}

/** What was proposed by an import is found again after its approval, too. */
export function takeOriginOfDraft({ database }: Change, documentId: Id, draftId: Id) {
  database.run`
    UPDATE documents SET api_title = coalesce(draft.api_title, documents.api_title),
      api_server = coalesce(draft.api_server, documents.api_server),
      api_since = coalesce(documents.api_since, draft.api_since)
    FROM drafts AS draft WHERE documents.id = ${documentId} AND draft.id = ${draftId}`
}
