/*
 * Builds the task cards of the dashboard from a workspace and its summary. The card tables name a
 * summary field instead of a number; taskCardsOf puts the number in, drops what is zero or leads
 * to a menu that is not visible, and falls back to one card that says nothing is blocked. A
 * personal sample workspace takes another path, where the cards stay even at zero and the number
 * decides the tone.
 */
import {
  CircleCheck,
  FilePenLine,
  FileText,
  FolderInput,
  FolderTree,
  GitPullRequestArrow,
  Inbox,
  type LucideIcon,
  PackageCheck,
  RefreshCw,
  Save,
} from 'lucide-react'
import type { DashboardSummary } from '../../../contract/api/dashboard.ts'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import type { AppMenuId } from '../../../contract/menus.ts'
import { isMenuVisible } from '../../core/workspaces/access.ts'
import type { DashboardTone, SummaryCount } from './figures.ts'

/** One thing to do; its texts are Korean source texts. */
export interface DashboardTaskItem {
  readonly label: string
  readonly note?: string
  readonly value: number
  readonly tone: DashboardTone
  readonly icon: LucideIcon
  readonly destination: AppMenuId
  readonly actionLabel: string
}

/** What waits in the workspace, as far as the user may go there. */
export function taskCardsOf(workspace: Workspace, summary: DashboardSummary): DashboardTaskItem[] {
  const isPersonal = workspace.scope === 'PERSONAL'
  // A sample workspace of another scope does not stop here and gets the team cards.
  if (isPersonal && workspace.sampleWorkspace) return sampleCards(summary)
  // The cards keep the order of their table. With firstSaveNeededDocumentCount at 2 and the other
  // counts at 0, a personal workspace gets one card with the value 2, provided its menu is
  // visible.
  const cards = (isPersonal ? PERSONAL_CARDS : TEAM_CARDS)
    .map(({ count, ...card }) => ({ ...card, value: summary[count] }))
    .filter(({ value, destination }) => value > 0 && isMenuVisible(destination, workspace))
  return cards.length > 0 ? cards : [NOTHING_BLOCKED]
}

/**
 * Holds the key of a count in place of the value, so the tables can be constants that serve any
 * summary.
 */
type Card = Omit<DashboardTaskItem, 'value'> & { readonly count: SummaryCount }

/**
 * Spread into the cards to keep menu and button text together. A card that sets actionLabel after
 * the spread, as the sample card for uncategorized documents does, overrides the text.
 */
const TO_DOCS = { destination: 'docs', actionLabel: 'API 문서 열기' } as const
const TO_RECEIVED = { destination: 'received-shared', actionLabel: '받은 문서 열기' } as const

const SHARING_CARDS: readonly Card[] = [
  {
    label: '외부 제공 반영 필요',
    note: '내부 최신 문서와 외부 전달본이 다릅니다.',
    count: 'publishReadyDocumentCount',
    tone: 'alert',
    icon: PackageCheck,
    ...TO_DOCS,
  },
  {
    label: '받은 직접 공유 요청',
    note: '수락 여부 확인',
    count: 'pendingReceivedShareRequestCount',
    tone: 'alert',
    icon: Inbox,
    ...TO_RECEIVED,
  },
  {
    label: '수신 문서 갱신',
    note: '새 버전 확인',
    count: 'receivedUpdateCount',
    tone: 'alert',
    icon: RefreshCw,
    ...TO_RECEIVED,
  },
]

const PERSONAL_CARDS: readonly Card[] = [
  {
    label: '첫 저장 필요',
    note: '저장 후 배포 가능',
    count: 'firstSaveNeededDocumentCount',
    tone: 'alert',
    icon: Save,
    ...TO_DOCS,
  },
  ...SHARING_CARDS,
]

const TEAM_CARDS: readonly Card[] = [
  {
    label: '변경 검토 대기',
    note: '승인/반려 필요',
    count: 'reviewableDraftCount',
    tone: 'alert',
    icon: GitPullRequestArrow,
    destination: 'review-center',
    actionLabel: '변경 검토 열기',
  },
  {
    label: '작성 중인 수정본',
    note: '마무리 필요',
    count: 'ownDraftCount',
    tone: 'default',
    icon: FilePenLine,
    destination: 'drafts',
    actionLabel: '변경안 열기',
  },
  ...SHARING_CARDS,
]

const NOTHING_BLOCKED: DashboardTaskItem = {
  label: '막힌 항목',
  note: '없음',
  value: 0,
  tone: 'success',
  icon: CircleCheck,
  ...TO_DOCS,
}

function sampleCards(summary: DashboardSummary): DashboardTaskItem[] {
  // A number above zero asks for action here: 0 is default, 3 is alert.
  const unwanted = (value: number) => ({ value, tone: value > 0 ? 'alert' : 'default' }) as const
  // The reverse, for things that ought to exist: 0 is alert, 3 is default.
  const wanted = (value: number) => ({ value, tone: value > 0 ? 'default' : 'alert' }) as const
  return [
    {
      ...TO_DOCS,
      label: '첫 저장 필요',
      icon: Save,
      ...unwanted(summary.firstSaveNeededDocumentCount),
    },
    { ...TO_DOCS, label: '카테고리 구조', icon: FolderTree, ...wanted(summary.categoryCount) },
    { ...TO_DOCS, label: '작성된 문서', icon: FileText, ...wanted(summary.documentCount) },
    {
      ...TO_DOCS,
      label: '미분류 문서',
      actionLabel: '정리',
      icon: FolderInput,
      ...unwanted(summary.uncategorizedDocumentCount),
    },
  ]
}
