import type { AiChangeProposal } from '../../../../contract/ai.ts'
import type { Id } from '../../../../contract/api/common.ts'
import type {
  DocumentBody,
  DocumentDetail,
  DocumentPayload,
} from '../../../../contract/api/documents.ts'
import type { DocumentDraftDetail } from '../../../../contract/api/drafts.ts'
import type { BodyFieldRow, ParameterRow } from '../../../../contract/api/rows.ts'
import type { Workspace } from '../../../../contract/api/workspaces.ts'
import { createCategory } from '../../../core/api/categories.ts'
import { startDocumentDraft, updateDocumentDraft } from '../../../core/api/documentDrafts.ts'
import { getDocument, updateDocument } from '../../../core/api/documents.ts'
import { translate } from '../../../core/language/translate.ts'
import { isAdminRole } from '../../../core/workspaces/roles.ts'
import type { DocumentPlacement } from '../../../model/payload.ts'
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

/** What of a proposal the user could apply; null when that is nothing. */
export function withinRights(
  proposal: AiChangeProposal,
  { scope, currentUserRole }: Workspace,
): AiChangeProposal | null {
  if (scope === 'PERSONAL') return proposal
  if (proposal.type === 'CREATE_CATEGORY') return isAdminRole(currentUserRole) ? proposal : null
  if (!proposal.changeCategory) return proposal
  // A draft holds what a document says, not where it lies.
  const { title, description, method, endpoint } = proposal
  const isOnlyMove = [title, description, method, endpoint].every((change) => change === null)
  return isOnlyMove ? null : { ...proposal, changeCategory: false, categoryId: null }
}

export interface Applying {
  readonly workspace: Workspace
  /** Throws when whoever approved the change is no longer the one who would make it. */
  readonly requireOwner: () => void
  /** Whether the user has unsaved text in the document or in a draft of it. */
  readonly isBeingWritten: (documentId: Id) => boolean
  /** What the changes were proposed for, moved on by each that was applied. */
  readonly versions: Map<Id, number | null>
}

/** In a team a document changes by way of the user's draft, which is given back. */
export async function applyProposal(
  proposal: AiChangeProposal,
  { workspace, requireOwner, isBeingWritten, versions }: Applying,
): Promise<DocumentDraftDetail | null> {
  requireOwner()
  if (proposal.type === 'CREATE_CATEGORY') {
    const name = proposal.categoryName?.trim()
    if (!name) throw new Error(translate('생성할 카테고리 이름이 없습니다.'))
    await createCategory(workspace.id, { name, parentId: proposal.parentCategoryId })
    return null
  }
  const stored = await readEditableDocument(proposal.documentId, workspace.id)
  requireOwner()
  if (versions.has(stored.id) && versions.get(stored.id) !== stored.latestVersionNumber) {
    const complaint = '‘{0}’ 문서가 제안 후에 변경되었습니다. 다시 요청해 주세요.'
    throw new Error(translate(complaint, { 0: stored.title }))
  }
  if (isBeingWritten(stored.id)) {
    // That text could no longer be saved.
    const complaint = '‘{0}’에 저장하지 않은 내용이 있습니다. 저장한 뒤 다시 적용해 주세요.'
    throw new Error(translate(complaint, { 0: stored.title }))
  }
  if (workspace.scope === 'TEAM') {
    const draft = await startDocumentDraft(stored.id)
    requireOwner()
    const placement = {
      status: draft.documentStatus,
      categoryId: draft.categoryId,
      sortOrder: draft.sortOrder,
      expectedLatestVersionNumber: null,
    }
    return await updateDocumentDraft(draft.id, changedPayload(draft, proposal, placement), {
      expectedUpdatedAt: draft.updatedAt,
      sourceVersionId: draft.sourceVersionId,
    })
  }
  const changed = changedPayload(stored, proposal, {
    status: stored.status,
    categoryId: proposal.changeCategory ? proposal.categoryId : stored.categoryId,
    sortOrder: stored.sortOrder,
    expectedLatestVersionNumber: stored.latestVersionNumber,
  })
  const versionComment = translate('AI 도우미 제안 반영: {0}', { 0: proposal.reason })
  const saved = await updateDocument(stored.id, changed, { versionComment })
  versions.set(stored.id, saved.latestVersionNumber)
  return null
}

async function readEditableDocument(id: Id | null, workspaceId: Id): Promise<DocumentDetail> {
  if (id === null) throw new Error(translate('수정할 문서를 찾지 못했습니다.'))
  const document = await getDocument(id, { fresh: true })
  if (document.workspaceId !== workspaceId) {
    throw new Error(translate('다른 워크스페이스의 문서는 수정할 수 없습니다.'))
  }
  if (!document.canEdit) {
    throw new Error(translate('‘{0}’ 문서를 수정할 권한이 없습니다.', { 0: document.title }))
  }
  return document
}

/** Not by way of the editor's form, which would tidy what nobody asked to change. */
function changedPayload(
  detail: DocumentBody,
  change: AiChangeProposal,
  placement: DocumentPlacement,
): DocumentPayload {
  const toParameter = ({ id: _id, location: _location, ...row }: ParameterRow) => row
  const toField = ({ id: _id, section: _section, ...row }: BodyFieldRow) => row
  return {
    ...placement,
    title: change.title ?? detail.title,
    description: change.description ?? detail.description,
    documentType: detail.documentType,
    content: detail.content,
    method: change.method ?? detail.method,
    endpoint: change.endpoint ?? detail.endpoint,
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
