import type { Id } from '../../contract/api/common.ts'
import type { Change } from '../base/change.ts'
import { list } from '../database/database.ts'

/** The API that a file describes, by its title and the address of its server; null for what it doesn't say. */
export interface Origin {
  readonly apiTitle: string | null
  readonly apiServer: string | null
}

/** Lets the next file of the same API find these documents, wherever the team puts them. */
export function keepOrigin(
  { database }: Change,
  documentIds: readonly Id[],
  { apiTitle, apiServer }: Origin,
) {
  database.run`
    UPDATE documents SET api_title = coalesce(${apiTitle}, api_title),
      api_server = coalesce(${apiServer}, api_server)
    WHERE id IN (SELECT value FROM json_each(${list(documentIds)}))
      AND (api_title IS NOT coalesce(${apiTitle}, api_title)
        OR api_server IS NOT coalesce(${apiServer}, api_server))`
}

export function keepDraftOrigin(
  { database }: Change,
  draftIds: readonly Id[],
  { apiTitle, apiServer }: Origin,
) {
  database.run`
    UPDATE drafts SET api_title = ${apiTitle}, api_server = ${apiServer}
    WHERE id IN (SELECT value FROM json_each(${list(draftIds)}))`
}

/** What was proposed by an import is found again after its approval, too. */
export function takeOriginOfDraft({ database }: Change, documentId: Id, draftId: Id) {
  database.run`
    UPDATE documents SET api_title = coalesce(draft.api_title, documents.api_title),
      api_server = coalesce(draft.api_server, documents.api_server)
    FROM drafts AS draft
    WHERE documents.id = ${documentId} AND draft.id = ${draftId}
      AND (draft.api_title IS NOT NULL OR draft.api_server IS NOT NULL)`
}
