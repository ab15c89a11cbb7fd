import type { Category } from '../../../../contract/api/categories.ts'
import type { DocumentSummary } from '../../../../contract/api/documents.ts'
import type { LocalAiProviderId } from '../../../../contract/api/git.ts'
import { translate } from '../../../core/language/translate.ts'
import type { EndpointTestContext } from '../../../core/screens/endpointTestContext.ts'
import { listUiCapabilities } from './capabilities.ts'
import type { AiInvestigation, Situation } from './investigation.ts'
import { maskSecretsForAi } from './mask.ts'
import { trimToBudget } from './trim.ts'

interface ChatMaterial {
  readonly provider: LocalAiProviderId
  readonly investigation: AiInvestigation
  readonly latestTest: EndpointTestContext | null
  /** Null when the list could not be read, like the documents. */
  readonly categories: readonly Category[] | null
  readonly documents: readonly DocumentSummary[] | null
}

const CONTEXT_BUDGET = 170_000
const MOST_LISTED = 200

/** All that the tool learns of the workspace. What stands first survives the cut. */
export function buildAiChatContext(
  { workspace, activeMenu, availableMenus }: Situation,
  { provider, investigation, latestTest, categories, documents }: ChatMaterial,
): Record<string, unknown> {
  // A logo alone can fill the budget.
  const { brandingLogoDataUrl: _logo, ...withoutLogo } = workspace
  const context = {
    workspace: maskSecretsForAi(withoutLogo),
    localAiProvider: provider,
    activeMenu,
    documentEvidence: maskSecretsForAi(investigation.documentEvidence[0] ?? null),
    investigation: maskSecretsForAi(investigation),
    catalogLimitations: [
      ...(categories ? [] : [translate('카테고리 목록 조회 실패')]),
      ...(documents ? [] : [translate('문서 목록 조회 실패')]),
    ],
    latestEndpointTest: latestTest,
    availableMenus,
    categories: (categories ?? [])
      .slice(0, MOST_LISTED)
      .map(({ id, name, parentId }) => ({ id, name, parentId })),
    documents: maskSecretsForAi(listInspectedFirst(documents ?? [], investigation)),
    uiCapabilities: listUiCapabilities(workspace.scope),
  }
  const { data, truncated } = trimToBudget(context, CONTEXT_BUDGET)
  return { ...(data as object), contextTruncated: truncated }
}

function listInspectedFirst(documents: readonly DocumentSummary[], investigation: AiInvestigation) {
  const inspected = new Set(investigation.documentEvidence.map(({ documentId }) => documentId))
  return [
    ...documents.filter(({ id }) => inspected.has(id)),
    ...documents.filter(({ id }) => !inspected.has(id)),
  ]
    .slice(0, MOST_LISTED)
    .map(({ id, title, documentType, method, endpoint, status, categoryId }) => ({
      id,
      title,
      documentType,
      method,
      endpoint,
      status,
      categoryId,
    }))
}
