import type { Id } from '../../contract/api/common.ts'
import type { HeaderTemplate } from '../../contract/api/documents.ts'
import { keyedHeaders } from '../../contract/api/keyedHeaders.ts'
import type { HeaderRowBody } from '../../contract/api/rows.ts'
import type { Change } from '../base/change.ts'
import { failure } from '../base/errors.ts'
import { headersWithIds } from '../content/content.ts'
import { documentFailure } from '../content/failures.ts'
import { list, type Reader } from '../database/database.ts'
import { firstWithinSize } from '../database/firstWithinSize.ts'
import { requireName } from '../http/input.ts'

const LARGEST_TEMPLATE_BYTES = 64 * 1024
const MOST_LISTED_BYTES = 4 * 1024 * 1024

/** The last saved one comes first. Those that the list has no room for are in it again once they are saved anew. */
export function listHeaderTemplates(database: Reader, workspaceId: Id): HeaderTemplate[] {
  const sizes = database.all<{ id: Id; size: number }>`
    SELECT id, octet_length(headers) AS size FROM header_templates
    WHERE workspace_id = ${workspaceId} ORDER BY updated_at DESC, id DESC`
  const listed = firstWithinSize(sizes, MOST_LISTED_BYTES).map(({ id }) => id)
  return database.all<TemplateRow>`
    SELECT id, name, headers, updated_at AS updatedAt FROM header_templates
    WHERE id IN (SELECT value FROM json_each(${list(listed)}))
    ORDER BY updated_at DESC, id DESC`.map(toTemplate)
}

/** A name that is there already gets the new rows. */
export function saveHeaderTemplate(
  { database, now }: Change,
  workspaceId: Id,
  sent: { readonly name: string; readonly headers: readonly HeaderRowBody[] },
): HeaderTemplate {
  if (sent.name.trim() === '') throw documentFailure('TEMPLATE_NAME_REQUIRED')
  const rows = keyedHeaders(sent.headers)
  if (rows.length === 0) throw documentFailure('TEMPLATE_EMPTY')
  const name = requireName(sent.name)
  const headers = JSON.stringify(rows)
  if (Buffer.byteLength(headers) > LARGEST_TEMPLATE_BYTES) throw failure('TOO_LARGE')
  database.run`
    INSERT INTO header_templates (workspace_id, name, headers, updated_at)
    VALUES (${workspaceId}, ${name}, ${headers}, ${now})
    ON CONFLICT (workspace_id, name) DO UPDATE SET
      headers = excluded.headers, updated_at = excluded.updated_at`
  return toTemplate(database.only<TemplateRow>`
    SELECT id, name, headers, updated_at AS updatedAt FROM header_templates
    WHERE workspace_id = ${workspaceId} AND name = ${name}`)
}

type TemplateRow = Omit<HeaderTemplate, 'headers'> & { readonly headers: string }

function toTemplate(row: TemplateRow): HeaderTemplate {
  return { ...row, headers: headersWithIds(JSON.parse(row.headers), 300_000) }
}
