import type { StoredShare } from '../records.ts'
import { DOCUMENT, PARTNER, TIME } from './names.ts'

export const PARTNER_TARGET = {
  targetType: 'WORKSPACE',
  targetLabel: PARTNER.name,
  targetWorkspaceId: PARTNER.workspaceId,
  targetWorkspaceName: PARTNER.workspaceName,
  targetUsername: null,
  targetDisplayName: null,
} as const

const ACCEPTED = { ...PARTNER_TARGET, shareStatus: 'ACCEPTED', sharedAt: TIME.shared } as const

export const SHARES: readonly StoredShare[] = [
  { ...ACCEPTED, shareId: 11001, sourceType: 'DOCUMENT', sourceDocumentId: DOCUMENT.orderSync },
  { ...ACCEPTED, shareId: 11002, sourceType: 'CATEGORY', sourceDocumentId: DOCUMENT.startGuide },
]
