import type {
  Category,
  CategoryDeletion,
  CategoryImpactSummary,
} from '../../../contract/api/categories.ts'
import type { Id } from '../../../contract/api/common.ts'
import { getCategoryImpactSummary } from '../../core/api/categories.ts'
import { translate } from '../../core/language/translate.ts'

/** Says all that goes with the category; where the backend does not tell, what the lists know. */
export async function categoryDeletionQuestion(
  workspaceId: Id,
  category: Category,
  known: CategoryDeletion,
): Promise<string> {
  const consequences = await getCategoryImpactSummary(workspaceId, category.id).then(
    describeImpact,
    () => [
      counted('하위 카테고리 {0}개도 함께 삭제됩니다.', known.deletedCategoryIds.length - 1),
      counted('이 카테고리 아래 문서 {0}개도 함께 삭제됩니다.', known.deletedDocumentIds.length),
    ],
  )
  return [
    translate('카테고리 "{0}"를 삭제할까요?', { 0: category.name }),
    ...consequences.filter(Boolean),
    translate('삭제 후 되돌릴 수 없습니다.'),
  ].join('\n')
}

function describeImpact(impact: CategoryImpactSummary): string[] {
  const { descendantCategoryCount: categories, documentCount: documents } = impact
  const { directShareCount: shares, publicLinkCount: links } = impact
  return [
    counted('하위 카테고리 {0}개와 문서 {1}건이 함께 삭제됩니다.', categories, documents) ||
      counted('하위 카테고리 {0}개가 함께 삭제됩니다.', categories) ||
      counted('문서 {0}건이 함께 삭제됩니다.', documents),
    counted(
      'Git 브랜치 {0}개의 자동 동기화가 중지됩니다. 삭제 후 문서 카테고리를 다시 연결해야 합니다.',
      impact.gitConnectionCount,
    ),
    counted('현재 공유함 반영 문서 {0}건이 연결돼 있습니다.', impact.publishedDocumentCount),
    counted('직접 공유 {0}건과 공개 링크 {1}건이 영향을 받을 수 있습니다.', shares, links) ||
      counted('직접 공유 {0}건이 영향을 받을 수 있습니다.', shares) ||
      counted('공개 링크 {0}건이 영향을 받을 수 있습니다.', links),
  ]
}

/** Empty unless there is something of each that the sentence counts. */
function counted(sentence: string, ...counts: readonly number[]): string {
  return counts.every((count) => count > 0)
    ? translate(sentence, Object.fromEntries(counts.entries()))
    : ''
}
