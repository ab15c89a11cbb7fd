import type { OpenApiCommitResult, OpenApiImportBody } from '../../../../contract/api/imports.ts'
import { commitOpenApiImport, previewOpenApiImport } from '../../../core/api/imports.ts'
import { translate } from '../../../core/language/translate.ts'
import { type ImportFormat, type ImportSource, uncategorizedNameOf } from '../importSource.ts'

export const openApiFormat: ImportFormat = {
  isSentWhole: true,
  preview: (source, { workspaceId }, signal) =>
    previewOpenApiImport(workspaceId, bodyOf(source), signal),
  describePreview: (preview) =>
    translate(
      '가져올 문서를 분석했습니다. {0}건 중 중복 {1}건, 변경 {2}건, 동일 {3}건, 충돌 {4}건입니다.',
      {
        0: preview.totalOperationCount,
        1: preview.duplicateOperationCount,
        2: preview.changedDuplicateCount ?? 0,
        3: preview.unchangedDuplicateCount ?? 0,
        4: preview.conflictDuplicateCount ?? 0,
      },
    ),
  commit: async (source, { workspaceId }, { state }) => {
    const body = { ...bodyOf(source), expectedState: state }
    const result = await commitOpenApiImport(workspaceId, body)
    return {
      message: describeResult(result),
      draftId: result.createdDraftIds[0],
      documentId: result.firstCreatedDocumentId ?? result.updatedDocumentIds[0] ?? null,
      categoryId: result.changedCategoryIds[0],
    }
  },
  emptySource: () => translate('OpenAPI 문서를 붙여넣거나 파일 또는 URL을 입력해 주세요.'),
  previewFailure: () => translate('OpenAPI 문서를 미리보기하지 못했습니다.'),
  commitFailure: () => translate('OpenAPI 문서를 가져오지 못했습니다.'),
}

function bodyOf(source: ImportSource): OpenApiImportBody {
  return {
    content: source.content,
    fileName: source.fileName || null,
    sourceUrl: source.sourceUrl.trim() || null,
    skipDuplicateOperations: true,
    uncategorizedCategoryName: uncategorizedNameOf(source),
  }
}

export function describeResult(result: OpenApiCommitResult): string {
  const {
    createdDocumentCount: created,
    updatedDocumentCount: updated,
    createdDraftCount: drafts,
    skippedDocumentCount: skipped,
    changedCategoryIds: { length: addresses },
  } = result
  const parts = [
    created > 0 && translate('새 문서 {0}건', { 0: created }),
    updated > 0 && translate('기존 문서 수정 {0}건', { 0: updated }),
    drafts > 0 && translate('수정사항 {0}건', { 0: drafts }),
    addresses > 0 && translate('기본 URL 변경 {0}건', { 0: addresses }),
    skipped > 0 && translate('건너뜀 {0}건', { 0: skipped }),
  ].filter(Boolean)
  return parts.length > 0
    ? translate('OpenAPI 가져오기를 완료했습니다. {0}.', { 0: parts.join(', ') })
    : translate('OpenAPI 가져오기를 완료했습니다. 변경된 문서가 없습니다.')
}
