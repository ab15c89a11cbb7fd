import type { AiChangeProposal } from '../../../../contract/ai.ts'
import type { Id } from '../../../../contract/api/common.ts'
import type { DocumentDetail, DocumentPayload } from '../../../../contract/api/documents.ts'
import type { BodyFieldRow, ParameterRow } from '../../../../contract/api/rows.ts'
import { createCategory } from '../../../core/api/categories.ts'
import { getDocument, updateDocument } from '../../../core/api/documents.ts'
import { translate } from '../../../core/language/translate.ts'
import type { WorkspaceNames } from './message.ts'

/** One line with everything that applying would change: nobody approves what they can't see. */
export function describeProposal(proposal: AiChangeProposal, names: WorkspaceNames): string {
  const categoryName = (id: Id) => names.categories.get(id) ?? translate('이름 확인 필요')
  if (proposal.type === 'CREATE_CATEGORY') {
    const { parentCategoryId: parentId } = proposal
    return joinDetails([
      translate('카테고리 생성 · {0}', { 0: proposal.categoryName ?? translate('이름 확인 필요') }),
      parentId !== null && translate('상위 카테고리: {0}', { 0: categoryName(parentId) }),
    ])
  }
  const { documentId, title, method, endpoint, description, changeCategory, categoryId } = proposal
  const destination = categoryId === null ? translate('미분류') : categoryName(categoryId)
  const details = joinDetails([
    title !== null && translate('제목: {0}', { 0: title || '-' }),
    method,
    endpoint !== null && (endpoint || '-'),
    changeCategory && translate('카테고리: {0}', { 0: destination }),
    description !== null && translate('설명: {0}', { 0: description || '-' }),
  ])
  const target =
    documentId === null
      ? translate('수정 대상 문서')
      : (names.documents.get(documentId) ?? translate('선택한 문서'))
  return translate(details ? '‘{0}’ 수정 · {1}' : '‘{0}’ 수정', { 0: target, 1: details })
}

/** `requireOwner` throws when whoever approved the change is no longer the one who would make it. */
export async function applyProposal(
  proposal: AiChangeProposal,
  workspaceId: Id,
  requireOwner: () => void,
): Promise<void> {
  requireOwner()
  if (proposal.type === 'CREATE_CATEGORY') {
    const name = proposal.categoryName?.trim()
    if (!name) throw new Error(translate('생성할 카테고리 이름이 없습니다.'))
    await createCategory(workspaceId, { name, parentId: proposal.parentCategoryId })
    return
  }
  const stored = await readEditableDocument(proposal.documentId, workspaceId)
  requireOwner()
  const changed = {
    ...buildDocumentUpdatePayload(stored),
    title: proposal.title ?? stored.title,
    description: proposal.description ?? stored.description,
    method: proposal.method ?? stored.method,
    endpoint: proposal.endpoint ?? stored.endpoint,
    categoryId: proposal.changeCategory ? proposal.categoryId : stored.categoryId,
  }
  const versionComment = translate('AI 도우미 제안 반영: {0}', { 0: proposal.reason })
  await updateDocument(stored.id, changed, { versionComment })
}

async function readEditableDocument(id: Id | null, workspaceId: Id): Promise<DocumentDetail> {
  if (id === null) throw new Error(translate('수정할 문서를 찾지 못했습니다.'))
  const document = await getDocument(id)
  if (document.workspaceId !== workspaceId) {
    throw new Error(translate('다른 워크스페이스의 문서는 수정할 수 없습니다.'))
  }
  if (!document.canEdit) {
    throw new Error(translate('‘{0}’ 문서를 수정할 권한이 없습니다.', { 0: document.title }))
  }
  return document
}

/** Not by way of the editor's form, which would tidy what nobody asked to change. */
function buildDocumentUpdatePayload(detail: DocumentDetail): DocumentPayload {
  const toParameter = ({ id: _id, location: _location, ...row }: ParameterRow) => row
  const toField = ({ id: _id, section: _section, ...row }: BodyFieldRow) => row
  return {
    title: detail.title,
    description: detail.description,
    documentType: detail.documentType,
    content: detail.content,
    method: detail.method,
    endpoint: detail.endpoint,
    status: detail.status,
    categoryId: detail.categoryId,
    sortOrder: detail.sortOrder,
    expectedLatestVersionNumber: detail.latestVersionNumber,
    pathParameters: detail.pathParameters.map(toParameter),
    queryParameters: detail.queryParameters.map(toParameter),
    headers: detail.headers.map(({ id: _id, ...row }) => row),
    requestBodyFormat: detail.requestBodyFormat,
    requestBodyRaw: detail.requestBodyRaw,
    requestFields: detail.requestFields.map(toField),
    responseBodyFormat: detail.responseBodyFormat,
    responseBodyRaw: detail.responseBodyRaw,
    responseFields: detail.responseFields.map(toField),
    errorResponses: detail.errorResponses.map(({ id: _id, fields, ...error }) => ({
      ...error,
      fields: fields.map(toField),
    })),
  }
}

function joinDetails(details: readonly (string | false | null)[]): string {
  return details.filter(Boolean).join(' · ')
}
