import type { CategoryContent, CategoryDetail } from '../../contract/api/categories.ts'
import type { Id } from '../../contract/api/common.ts'
import { keyedHeaders } from '../../contract/api/keyedHeaders.ts'
import type { HeaderRow } from '../../contract/api/rows.ts'
import { headersWithIds } from './content.ts'

/** What documents below a category take from it. Its guide may be a thousand times as long. */
export interface CategorySettings extends Omit<CategoryContent, 'guideContent'> {
  readonly id: Id
}

type InheritedSettings = Pick<
  CategoryDetail,
  | 'effectiveBaseUrl'
  | 'baseUrlInherited'
  | 'baseUrlSourceCategoryId'
  | 'baseUrlSourceCategoryName'
  | 'effectiveHeaders'
  | 'headersInherited'
>

/** The values in force for the last category of a chain that begins at its root. */
export function inheritedSettings(chain: readonly CategorySettings[]): InheritedSettings {
  const own = chain.at(-1)
  const source = chain.findLast((category) => category.baseUrl)
  const headers = new Map<string, { readonly row: HeaderRow; readonly from: CategorySettings }>()
  for (const category of chain) {
    for (const row of keyedHeaders(ownHeaders(category))) {
      // A key that is already there keeps its place.
      headers.set(row.keyName.trim().toLowerCase(), { row, from: category })
    }
  }
  const merged = [...headers.values()]
  return {
    effectiveBaseUrl: source?.baseUrl ?? null,
    baseUrlInherited: chain.length > 1 && !own?.baseUrl,
    baseUrlSourceCategoryId: source?.id ?? null,
    baseUrlSourceCategoryName: source?.name ?? null,
    effectiveHeaders: merged.map(({ row }, sortOrder) => ({ ...row, sortOrder })),
    headersInherited: merged.some(({ from }) => from !== own),
  }
}

export function ownHeaders(category: Pick<CategorySettings, 'id' | 'headers'>): HeaderRow[] {
  // Far from the ids of a document's own rows, with which these are shown in one table.
  return headersWithIds(category.headers, 10_000_000 + category.id * 1000)
}
