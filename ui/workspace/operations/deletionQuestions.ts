import type {
  Category,
  CategoryDeletion,
  CategoryImpactSummary,
} from '../../../contract/api/categories.ts'
import type { DeletionState, Id } from '../../../contract/api/common.ts'
import type { DocumentImpactSummary } from '../../../contract/api/documents.ts'
import { getCategoryImpactSummary } from '../../core/api/categories.ts'
import { getDocumentImpactSummary } from '../../core/api/documents.ts'
import type { DeletionQuestion } from '../../core/dialogs/deletionQuestion.ts'
import { translate } from '../../core/language/translate.ts'

/** Says whom the deletion concerns; without an answer of the backend only what goes. */
export async function documentDeletionQuestion(
  documentId: Id,
  title: string,
): Promise<DeletionQuestion> {
  const impact = await getDocumentImpactSummary(documentId).catch(() => null)
  const consequences = impact
    ? describeReach(impact, impact.publishedVersionNumber === null ? 0 : 1)
    : []
  return question(translate('문서 "{0}"를 삭제할까요?', { 0: title }), consequences, impact)
}

/** Says all that goes with the category; where the backend does not tell, what the lists know. */
export async function categoryDeletionQuestion(
  workspaceId: Id,
  category: Category,
  known: CategoryDeletion,
): Promise<DeletionQuestion> {
  const impact = await getCategoryImpactSummary(workspaceId, category.id).catch(() => null)
  const consequences = impact
    ? describeImpact(impact)
    : [
        counted('하위 카테고리 {0}개도 함께 삭제됩니다.', known.deletedCategoryIds.length - 1),
        counted('이 카테고리 아래 문서 {0}개도 함께 삭제됩니다.', known.deletedDocumentIds.length),
      ]
  const asked = translate('카테고리 "{0}"를 삭제할까요?', { 0: category.name })
  return question(asked, consequences, impact)
}

function question(
  asked: string,
  consequences: readonly string[],
  impact: DeletionState | null,
): DeletionQuestion {
  const lines = [asked, ...consequences, translate('삭제 후 되돌릴 수 없습니다.')]
  return { text: lines.filter(Boolean).join('\n'), expectedState: impact?.state }
}

function describeImpact(impact: CategoryImpactSummary): string[] {
  const { descendantCategoryCount: categories, documentCount: documents } = impact
  return [
    counted('하위 카테고리 {0}개와 문서 {1}건이 함께 삭제됩니다.', categories, documents) ||
      counted('하위 카테고리 {0}개가 함께 삭제됩니다.', categories) ||
      counted('문서 {0}건이 함께 삭제됩니다.', documents),
    counted(
      'Git 브랜치 {0}개의 자동 동기화가 중지됩니다. 삭제 후 문서 카테고리를 다시 연결해야 합니다.',
      impact.gitConnectionCount,
    ),
    ...describeReach(impact, impact.publishedDocumentCount),
  ]
}

/** Colleagues who are changing it, and readers outside. */
function describeReach(
  impact: Pick<DocumentImpactSummary, 'openDraftCount' | 'directShareCount' | 'publicLinkCount'>,
  publishedCount: number,
): string[] {
  const { directShareCount: shares, publicLinkCount: links } = impact
  return [
    counted('작성 중이거나 검토 중인 수정본 {0}건이 함께 삭제됩니다.', impact.openDraftCount),
    counted('현재 공유함 반영 문서 {0}건이 연결돼 있습니다.', publishedCount),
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
