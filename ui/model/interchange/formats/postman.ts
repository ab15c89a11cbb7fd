import type { PostmanImportBody } from '../../../../contract/api/imports.ts'
import { commitPostmanImport, previewPostmanImport } from '../../../core/api/imports.ts'
import { translate } from '../../../core/language/translate.ts'
import { type ImportFormat, type ImportSource, uncategorizedNameOf } from '../importSource.ts'

export const postmanFormat: ImportFormat = {
  isSentWhole: true,
  preview: (source, { workspaceId }) => previewPostmanImport(workspaceId, bodyOf(source)),
  describePreview: (preview) =>
    translate(
      '가져올 문서를 분석했습니다. {0}건 중 {1}건은 같은 메서드/경로 문서가 이미 있지만 새 문서로 가져올 수 있습니다.',
      { 0: preview.totalOperationCount, 1: preview.duplicateOperationCount },
    ),
  commit: async (source, { workspaceId }, { state }) => {
    const body = { ...bodyOf(source), expectedState: state }
    const result = await commitPostmanImport(workspaceId, body)
    return {
      message: translate('Postman 컬렉션을 가져왔습니다. 새 문서 {0}건을 생성했습니다.', {
        0: result.createdDocumentCount,
      }),
      documentId: result.firstCreatedDocumentId,
    }
  },
  emptySource: () => translate('Postman 컬렉션 JSON을 붙여넣거나 파일을 선택해 주세요.'),
  previewFailure: () => translate('Postman 컬렉션을 미리보기하지 못했습니다.'),
  commitFailure: () => translate('Postman 컬렉션을 가져오지 못했습니다.'),
}

function bodyOf(source: ImportSource): PostmanImportBody {
  return {
    content: source.content,
    fileName: source.fileName || null,
    uncategorizedCategoryName: uncategorizedNameOf(source),
  }
}
