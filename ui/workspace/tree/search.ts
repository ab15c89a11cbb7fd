import type { Id } from '../../../contract/api/common.ts'
import type { DocumentSearchPlace, DocumentSummary } from '../../../contract/api/documents.ts'
import { hasSearchTerms, matchesSearchTerms } from '../../core/display/searchTerms.ts'
import { translate } from '../../core/language/translate.ts'
import { translatedTexts } from '../../core/language/translatedTexts.ts'
import type { CategoryTreeNode } from '../../model/categoryTree.ts'
import type { ListIndexes } from '../lists/listIndexes.ts'

export type TreeContent = Pick<ListIndexes, 'roots' | 'uncategorized'>

/** Where the backend found the search terms, by document. */
export type SearchHits = ReadonlyMap<Id, DocumentSearchPlace>

export interface ContentSearch {
  readonly status: 'idle' | 'pending' | 'answered' | 'failed'
  readonly hits: SearchHits
}

const SEARCH_MATCH_FIELD_LABELS = translatedTexts({
  ENDPOINT: '메서드·경로',
  CONTENT: '본문',
  REQUEST: '요청 항목',
  RESPONSE: '응답 항목',
  ERROR: '오류 응답',
})

/** What a search leaves of the tree. A category whose name matches keeps all that it holds. */
export function filterCategoryTree(
  tree: TreeContent,
  search: string,
  hits: SearchHits,
): TreeContent {
  if (!hasSearchTerms(search)) return tree
  const matches = ({ id, title, method, endpoint }: DocumentSummary) =>
    hits.has(id) || matchesSearchTerms(search, title, method, endpoint)
  const filterNode = (node: CategoryTreeNode): CategoryTreeNode[] => {
    if (matchesSearchTerms(search, node.name)) return [node]
    const children = node.children.flatMap(filterNode)
    const documents = node.documents.filter(matches)
    return children.length + documents.length > 0 ? [{ ...node, children, documents }] : []
  }
  return {
    roots: tree.roots.flatMap(filterNode),
    uncategorized: tree.uncategorized.filter(matches),
  }
}

export function isEmptyTree({ roots, uncategorized }: TreeContent): boolean {
  return roots.length + uncategorized.length === 0
}

/** Why a row is among the results, unless the tree itself shows it. */
export function matchNote(place: DocumentSearchPlace | undefined): string | null {
  if (place === undefined || place === 'TITLE' || place === 'CATEGORY') return null
  return translate('{0} 일치', { 0: SEARCH_MATCH_FIELD_LABELS[place] })
}

/** The line under the search field. */
export function searchCaption(found: TreeContent, status: ContentSearch['status']): string {
  if (status === 'idle') return ''
  if (status === 'pending') return translate('문서명과 본문을 검색하고 있습니다…')
  if (status === 'failed') return translate('본문 검색에 실패해 문서명 결과만 표시합니다.')
  const nodes = allNodes(found.roots)
  const count = nodes.reduce((sum, node) => sum + node.documents.length, found.uncategorized.length)
  if (count > 0) return translate('검색된 문서 {0}건 · 제목·본문 통합검색', { 0: count })
  if (nodes.length > 0) return translate('검색된 카테고리 {0}개', { 0: nodes.length })
  return translate('검색 결과가 없습니다.')
}

function allNodes(nodes: readonly CategoryTreeNode[]): CategoryTreeNode[] {
  return nodes.flatMap((node) => [node, ...allNodes(node.children)])
}
