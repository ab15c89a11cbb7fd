import type { CountResult, Id, Time, UpdatedResult } from './common.ts'
import type { DocumentIdentity } from './documents.ts'
import type {
  CategoryPreview,
  CategoryQuery,
  PublishedDocumentDetail,
  PublishedVersion,
  VersionComparison,
} from './published.ts'

export type ShareStatus = 'PENDING' | 'ACCEPTED' | 'DECLINED'
export type ShareSourceType = 'DOCUMENT' | 'CATEGORY'
export type ShareTargetType = 'USER' | 'WORKSPACE'

export type DirectShareRequest = {
  readonly publishedDocumentIds: readonly Id[]
  readonly sourceType: ShareSourceType
} & (
  | {
      readonly targetType: 'USER'
      readonly targetEmail: string
      /** The same address. */
      readonly targetUsername: string
      readonly targetWorkspaceId: null
    }
  | {
      readonly targetType: 'WORKSPACE'
      readonly targetEmail: null
      readonly targetUsername: null
      readonly targetWorkspaceId: Id
    }
)

export interface DirectShareResult {
  readonly targetType: ShareTargetType
  readonly targetLabel: string
  readonly createdCount: number
  readonly skippedCount: number
  readonly mailSent: boolean
  readonly mailStatusMessage: string | null
}

export interface ShareIdsBody {
  readonly shareIds: readonly Id[]
}

export interface ShareRevocation {
  readonly removedCount: number
}

/** Who receives: a user has the names, a workspace its id and name. */
interface ShareTarget {
  readonly targetWorkspaceId: Id | null
  readonly targetWorkspaceName: string | null
  readonly targetUsername: string | null
  readonly targetDisplayName: string | null
}

/** One document shared with one recipient, as the sender sees it. */
export interface DirectShare extends PublishedVersion, DocumentIdentity, ShareTarget {
  readonly shareId: Id
  readonly shareStatus: ShareStatus
  readonly sourceType: ShareSourceType
  readonly publishedDocumentId: Id
  readonly publishedByName: string
  readonly sharedAt: Time
  readonly sharedByUsername: string
  readonly sharedByDisplayName: string
  readonly targetType: ShareTargetType
  /** The e-mail address or the workspace's name; "#12" while the sender may not know that. */
  readonly targetLabel: string
}

/** One accepted route by which a document reached the user. */
export interface ReceivedViaEntry extends ShareTarget {
  readonly sourceType: ShareSourceType
  readonly targetType: ShareTargetType
  readonly label: string
}

export interface ReceivedSharedDocument extends PublishedVersion, DocumentIdentity {
  readonly publishedDocumentId: Id
  /** The last time it reached this user; the item is updated while `publishedAt` is later. */
  readonly latestSharedAt: Time
  /** When this version came: with its publication, or with a later acceptance. */
  readonly deliveredAt: Time
  readonly sourceWorkspaceId: Id
  readonly sourceWorkspaceName: string
  readonly sharedByUsername: string
  readonly sharedByDisplayName: string
  readonly receivedVia: readonly ReceivedViaEntry[]
}

/** One share action of a sender, waiting for the recipient's answer. */
export interface ReceivedShareRequest extends DocumentIdentity {
  readonly shareId: Id
  readonly shareIds: readonly Id[]
  readonly sourceType: ShareSourceType
  readonly targetType: ShareTargetType
  readonly versionNumber: number | null
  readonly documentCount: number
  readonly categoryPath: readonly string[]
  readonly sourceDocumentId: Id
  readonly sharedByUsername: string
  readonly sharedByDisplayName: string
  readonly sourceWorkspaceName: string
  readonly targetWorkspaceName: string | null
  readonly requestedAt: Time
}

export interface ShareCalls {
  'GET /api/workspaces/:workspaceId/shared-documents/shares': {
    for: 'ADMIN'
    answer: readonly DirectShare[]
  }
  'POST /api/workspaces/:workspaceId/shared-documents/shares': {
    for: 'ADMIN'
    body: DirectShareRequest
    answer: DirectShareResult
  }
  'POST /api/workspaces/:workspaceId/shared-documents/shares/revoke': {
    for: 'ADMIN'
    body: ShareIdsBody
    answer: ShareRevocation
  }
}

/** The workspace the user looks from: what was shared with it is there too. */
export interface ReceivedQuery {
  readonly workspaceId?: Id | null
}

export interface ReceivedCalls {
  'GET /api/received-shared-documents': {
    for: 'USER'
    query: ReceivedQuery
    answer: readonly ReceivedSharedDocument[]
  }
  'GET /api/received-shared-documents/requests': {
    for: 'USER'
    query: ReceivedQuery
    answer: readonly ReceivedShareRequest[]
  }
  'GET /api/received-shared-documents/requests/count': {
    for: 'USER'
    query: ReceivedQuery
    answer: CountResult
  }
  'POST /api/received-shared-documents/requests/accept': {
    for: 'USER'
    body: ShareIdsBody
    answer: UpdatedResult
  }
  'POST /api/received-shared-documents/requests/decline': {
    for: 'USER'
    body: ShareIdsBody
    answer: UpdatedResult
  }
  'GET /api/received-shared-documents/category-preview': {
    for: 'USER'
    query: ReceivedQuery & CategoryQuery & { readonly sourceWorkspaceId: Id }
    answer: CategoryPreview
  }
  'GET /api/received-shared-documents/:publishedDocumentId': {
    for: 'USER'
    query: ReceivedQuery
    answer: PublishedDocumentDetail
  }
  'GET /api/received-shared-documents/:publishedDocumentId/version-comparison': {
    for: 'USER'
    query: ReceivedQuery
    answer: VersionComparison
  }
  'POST /api/received-shared-documents/:publishedDocumentId/seen': {
    for: 'USER'
    query: ReceivedQuery
    answer: UpdatedResult
  }
}
