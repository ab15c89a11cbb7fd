import type { ShareSourceType } from '../../contract/api/shares.ts'
import type { Publication } from '../published/queries.ts'

/**
 * What a share or link is about as a whole. It names documents only, so the category is the deepest one
 * that holds them all.
 */
export function describeSource(
  sourceType: ShareSourceType,
  documents: readonly Pick<Publication, 'title' | 'categoryPath'>[],
): { readonly title: string; readonly categoryPath: readonly string[] } {
  const [lead] = documents
  if (!lead) return { title: '', categoryPath: [] }
  if (sourceType === 'DOCUMENT') return { title: lead.title, categoryPath: lead.categoryPath }
  const firstOther = lead.categoryPath.findIndex((name, index) =>
    documents.some(({ categoryPath }) => categoryPath[index] !== name),
  )
  const categoryPath = firstOther < 0 ? lead.categoryPath : lead.categoryPath.slice(0, firstOther)
  return { title: categoryPath.at(-1) ?? lead.title, categoryPath }
}
