import type { Id } from '../../../../contract/api/common.ts'
import type { AppMenuId } from '../../../../contract/menus.ts'
import {
  listCategoryDrafts,
  listWorkspaceCategoryReviewDrafts,
} from '../../../core/api/categoryDrafts.ts'
import {
  listDocumentDrafts,
  listWorkspaceReviewDrafts,
  searchProcessedWorkspaceReviewDrafts,
} from '../../../core/api/documentDrafts.ts'
import { getGitAutomation } from '../../../core/api/git.ts'
import { listWorkspaceInvitations, listWorkspaceMembers } from '../../../core/api/members.ts'
import {
  listOutgoingSharedDocuments,
  listWorkspacePublicShareLinks,
} from '../../../core/api/outgoingShares.ts'
import { listSharedDocuments } from '../../../core/api/publishedDocuments.ts'
import {
  listPendingReceivedShareRequests,
  listReceivedSharedDocuments,
} from '../../../core/api/receivedShares.ts'
import { getWorkspaceDashboardSummary } from '../../../core/api/workspaces.ts'
import { desktopBridge } from '../../../core/desktop.ts'
import { translate } from '../../../core/language/translate.ts'
import { mentions, type Words } from '../words.ts'

type Read = (workspaceId: Id) => Promise<unknown>

/** What a menu shows, and the words by which a question is about it. */
interface SourceGroup {
  readonly menu: AppMenuId
  readonly words: readonly Words[]
  readonly sources: Readonly<Record<string, Read>>
}

export const FRESH = { fresh: true } as const

const GROUPS: readonly SourceGroup[] = [
  {
    menu: 'dashboard',
    words: [/현황|전체|워크스페이스|문제|어제|오늘|overview|workspace|problem|yesterday|today/i],
    sources: { dashboard: (id) => getWorkspaceDashboardSummary(id, FRESH) },
  },
  {
    menu: 'drafts',
    words: [/초안|작성|수정|변경|draft|edit|chang/i],
    sources: {
      documentDrafts: (id) => listDocumentDrafts(id, FRESH),
      categoryDrafts: (id) => listCategoryDrafts(id, FRESH),
    },
  },
  {
    menu: 'review-center',
    words: [
      /검수|검토|승인|반려|머지|누가|언제|이력|변경|문제|오류|에러/,
      /review|approv|reject|merge|who|when|history|chang|error|problem/i,
    ],
    sources: {
      pendingReviews: (id) => listWorkspaceReviewDrafts(id, 'pending', FRESH),
      processedReviews: readProcessedReviews,
      categoryReviews: (id) => listWorkspaceCategoryReviewDrafts(id, 'all', FRESH),
    },
  },
  {
    menu: 'shared',
    words: [/배포|버전|검수|변경|문제|오류|에러|publish|version|review|chang|problem|error/i],
    sources: { publishedDocuments: (id) => listSharedDocuments(id, FRESH) },
  },
  {
    menu: 'share-management',
    words: [/공유|전달|공개|링크|수신|수락|shar|deliver|public|link|receiv|accept/i],
    sources: {
      outgoingShares: (id) => listOutgoingSharedDocuments(id, FRESH),
      publicLinks: (id) => listWorkspacePublicShareLinks(id, FRESH),
    },
  },
  {
    menu: 'received-shared',
    words: [/받은|수신|전달|receiv|deliver/i, [/외부/, /문서/], [/external/i, /doc/i]],
    sources: {
      receivedDocuments: (id) => listReceivedSharedDocuments(id, FRESH),
      pendingReceivedShares: (id) => listPendingReceivedShareRequests(id, FRESH),
    },
  },
  {
    menu: 'git-integration',
    words: [
      /git|깃|커밋|동기화|브랜치|commit|sync|branch/i,
      [/자동/, /문서/],
      [/automatic/i, /doc/i],
    ],
    sources: { gitAutomation: getGitAutomation },
  },
  {
    menu: 'settings',
    words: [/멤버|권한|초대|설정|member|permission|invit|setting/i],
    sources: { members: listWorkspaceMembers, invitations: listWorkspaceInvitations },
  },
  {
    menu: 'ai-integration',
    words: [/코덱스|클로드|에이전트|codex|claude|agent/i, [/ai/i, /연결|connect/i]],
    sources: { localAiClients: readLocalAiClients },
  },
]

/** The sources of the open menu and of those the question is about, as far as the user has them. */
export function selectInvestigationSources(
  message: string,
  activeMenu: AppMenuId,
  availableMenus: readonly AppMenuId[],
): [name: string, read: Read][] {
  return GROUPS.filter(({ menu }) => availableMenus.includes(menu))
    .filter(({ menu, words }) => menu === activeMenu || mentions(message, ...words))
    .flatMap(({ sources }) => Object.entries(sources))
}

async function readProcessedReviews(workspaceId: Id) {
  const page = await searchProcessedWorkspaceReviewDrafts(workspaceId, { size: 50 }, FRESH)
  // In front, where no cut reaches it.
  return {
    coverage: translate(page.hasNext ? '일부 처리 이력만 조회됨' : '전체 처리 이력'),
    ...page,
  }
}

async function readLocalAiClients() {
  const bridge = desktopBridge()
  if (!bridge) throw new Error('Only the desktop application knows the tools')
  return await bridge.listLocalAiClients()
}
