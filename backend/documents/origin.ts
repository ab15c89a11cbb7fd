import type { Id } from '../../contract/api/common.ts'
import type { Change } from '../base/change.ts'
import { list } from '../database/database.ts'

/** The API that a file describes, by its title and the address of its server; null for what it doesn't say. */
export interface Origin {
  readonly apiTitle: string | null
  readonly apiServer: string | null
}

export interface KeptOrigin extends Origin {
  /** All documents of an API have the same. */
  readonly apiId: string
}

/**
 * Lets the next file of the same API find these documents, wherever the team puts them. What has neither title nor
 * server until now joins the API.
 */
export function keepOrigin(
  { database }: Change,
  documentIds: readonly Id[],
  { apiTitle, apiServer, apiId }: KeptOrigin,
) {
  database.run`
    UPDATE documents SET api_title = coalesce(${apiTitle}, api_title),
      api_server = coalesce(${apiServer}, api_server),
      api_id = iif(coalesce(api_title, api_server) IS NULL, ${apiId}, api_id)
    WHERE id IN (SELECT value FROM json_each(${list(documentIds)}))
      AND (api_title IS NOT coalesce(${apiTitle}, api_title) OR coalesce(api_title, api_server) IS NULL
        OR api_server IS NOT coalesce(${apiServer}, api_server))`
}

/** What a push takes over from another API no longer belongs to that. */
export function forgetOrigin({ database }: Change, documentIds: readonly Id[]) {
  database.run`
    UPDATE documents SET api_title = NULL, api_server = NULL, api_id = NULL
    WHERE id IN (SELECT value FROM json_each(${list(documentIds)}))`
}

export function keepDraftOrigin(
  { database }: Change,
  draftIds: readonly Id[],
  { apiTitle, apiServer, apiId }: KeptOrigin,
) {
  database.run`
    UPDATE drafts SET api_title = ${apiTitle}, api_server = ${apiServer}, api_id = ${apiId}
    WHERE id IN (SELECT value FROM json_each(${list(draftIds)}))`
}

/** What was proposed by an import is found again after its approval, too. */
export function takeOriginOfDraft({ database }: Change, documentId: Id, draftId: Id) {
  database.run`
    UPDATE documents SET api_title = coalesce(documents.api_title, draft.api_title),
      api_server = coalesce(documents.api_server, draft.api_server),
      api_id = coalesce(documents.api_id, draft.api_id)
    FROM drafts AS draft WHERE documents.id = ${documentId} AND draft.id = ${draftId}`
}
