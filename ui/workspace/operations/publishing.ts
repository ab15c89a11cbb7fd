import type { Id } from '../../../contract/api/common.ts'
import { batchPublishLatestDocuments } from '../../core/api/publishedDocuments.ts'
import { confirmAction } from '../../core/dialogs/decisionQueue.ts'
import { translate } from '../../core/language/translate.ts'
import type { PublishableDocument } from '../lists/listIndexes.ts'
import { markStale, type Page } from '../page/page.ts'
import { writeFromNavigation } from '../page/write.ts'

const NAMED_DOCUMENTS = 5

/** Publishes the latest version of every document that readers do not see yet. */
export async function publishLatestVersions(page: Page): Promise<void> {
  const documents = page.lists.read().documentsNeedingPublish
  if (documents.length === 0 || !(await confirmAction(batchQuestion(documents)))) return
  await writeFromNavigation(
    page,
    'batch-publish',
    '최신본을 일괄 배포하지 못했습니다.',
    async () => {
      // A version that came after the question was not agreed to.
      await batchPublishLatestDocuments(page.workspace.id, {
        sourceDocumentIds: documents.map(({ id }) => id),
        versionNumbers: documents.map(({ latestVersionNumber }) => latestVersionNumber),
      })
      markStale(page)
      await page.lists.reload()
    },
  )
}

/** After one version was published: the lists and the open document follow. */
export function notePublished(page: Page, documentId: Id, publishedVersionNumber: number): void {
  page.lists.change(({ documents }) => ({
    documents: documents.map((row) =>
      row.id === documentId ? { ...row, publishedVersionNumber } : row,
    ),
  }))
  markStale(page)
  void page.lists.reload()
}

function batchQuestion(documents: readonly PublishableDocument[]): string {
  const unnamed = documents.length - NAMED_DOCUMENTS
  const firstCount = documents.filter((row) => row.publishedVersionNumber === null).length
  return [
    translate('최신본 배포가 필요한 문서 {0}건을 배포 문서에 일괄 배포할까요?', {
      0: documents.length,
    }),
    ...documents
      .slice(0, NAMED_DOCUMENTS)
      .map(({ title, latestVersionNumber }) => `- ${title} v${latestVersionNumber}`),
    unnamed > 0 && translate('외 {0}건', { 0: unnamed }),
    firstCount < documents.length &&
      translate('기존 공유/공개 링크를 보고 있는 외부 사용자는 최신 배포본을 보게 됩니다.'),
    firstCount > 0 &&
      translate('처음 배포하는 문서 {0}건은 기존 공유와 공개 링크에 포함되지 않습니다.', {
        0: firstCount,
      }),
  ]
    .filter(Boolean)
    .join('\n')
}
