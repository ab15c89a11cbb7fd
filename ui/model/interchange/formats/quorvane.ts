import { errorText } from '../../../core/errorText.ts'
import { translate } from '../../../core/language/translate.ts'
import { analyzeExportBundleImport } from '../bundle/analyzeExportBundleImport.ts'
import { BundleImport } from '../bundle/BundleImport.ts'
import { parseExportBundle } from '../bundle/parseExportBundle.ts'
import { type ImportFormat, uncategorizedNameOf } from '../importSource.ts'

/** The own JSON export is read and imported here; the backend only sees the single documents. */
export const quorvaneFormat: ImportFormat = {
  isSentWhole: false,
  preview: async ({ content }, { documents, categories }) =>
    analyzeExportBundleImport(parseExportBundle(content), {
      existingDocuments: documents,
      existingCategories: categories,
    }),
  describePreview: (preview) =>
    translate(
      '가져올 문서를 분석했습니다. 문서 {0}건 중 {1}건은 같은 메서드/경로 문서가 이미 있지만 새 문서로 가져올 수 있습니다.',
      { 0: preview.totalOperationCount, 1: preview.duplicateOperationCount },
    ),
  commit: async (source, workspace) => {
    const bundle = parseExportBundle(source.content)
    const work = new BundleImport({ ...workspace, uncategorizedName: uncategorizedNameOf(source) })
    try {
      await work.run(bundle)
    } catch (failure) {
      throw explainFailure(failure, work)
    }
    return { message: describeResult(work), documentId: work.firstDocumentId }
  },
  emptySource: () => translate('Quorvane JSON을 붙여넣거나 파일을 선택해 주세요.'),
  previewFailure: () => translate('Quorvane JSON을 미리보기하지 못했습니다.'),
  commitFailure: () => translate('Quorvane JSON을 가져오지 못했습니다.'),
}

function explainFailure(failure: unknown, work: BundleImport): unknown {
  const { createdCategoryCount: categories, createdDocumentCount: documents } = work
  if (categories + documents === 0) return failure
  const reason = errorText(failure, quorvaneFormat.commitFailure())
  return new Error(
    reason +
      translate(' 이미 카테고리 {0}개, 문서 {1}건은 반영되었습니다.', {
        0: categories,
        1: documents,
      }),
  )
}

function describeResult(work: BundleImport): string {
  const { createdCategoryCount, createdDocumentCount, keptCategoryCount } = work
  return translate('Quorvane JSON을 가져왔습니다. {0}새 문서 {1}건을 생성했습니다.{2}', {
    0:
      createdCategoryCount > 0 ? translate('새 카테고리 {0}개, ', { 0: createdCategoryCount }) : '',
    1: createdDocumentCount,
    2:
      keptCategoryCount > 0
        ? translate(' 기존 카테고리 {0}개는 유지했습니다.', { 0: keptCategoryCount })
        : '',
  })
}
