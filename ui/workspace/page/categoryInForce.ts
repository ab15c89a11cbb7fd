import type { CategoryInForce } from '../../editors/editing.ts'
import { toHeaderEditRows } from '../../model/rows.ts'
import type { DocumentKind, Stored } from './pageState.ts'

/** What the category of a document or draft passes down to it. */
export function categoryInForce(stored: Stored<DocumentKind>): CategoryInForce {
  const [baseUrl, headers] =
    stored.kind === 'document'
      ? [stored.record.effectiveCategoryBaseUrl, stored.record.effectiveCategoryHeaders]
      : [stored.category?.effectiveBaseUrl, stored.category?.effectiveHeaders]
  return { baseUrl: baseUrl ?? null, headers: toHeaderEditRows(headers ?? []) }
}
