import type { Id } from '../../../../contract/api/common.ts'
import type { WorkspaceActivity } from '../../../../contract/api/dashboard.ts'
import type { PublicShareLink } from '../../../../contract/api/links.ts'
import type { Workspace } from '../../../../contract/api/workspaces.ts'
import type { AppMenuId } from '../../../../contract/menus.ts'
import { getCategoryDraft } from '../../../core/api/categoryDrafts.ts'
import { getDocumentDraft } from '../../../core/api/documentDrafts.ts'
import { getWorkspacePublicShareLinkDetail } from '../../../core/api/outgoingShares.ts'
import { getSharedDocument } from '../../../core/api/publishedDocuments.ts'
import { getReceivedSharedDocument } from '../../../core/api/receivedShares.ts'
import { listDocumentActivities } from '../../../core/api/workspaces.ts'
import { DISPLAY_TIME_ZONE, seoulDateKey } from '../../../core/display/dates.ts'
import { translate } from '../../../core/language/translate.ts'
import type { RecentWorkReport, RecentWorkRestore } from '../../../core/screens/recentWork.ts'
import {
  documentAskedAbout,
  matchDocumentInMessage,
  type NamedDocument,
  type UserQuestion,
} from '../documentNames.ts'
import { mentions, type Words } from '../words.ts'
import { collectDocumentEvidence } from './documentEvidence.ts'
import { type Finding, find, toSource } from './findings.ts'
import { FRESH, selectInvestigationSources } from './sources.ts'

/** Where the user is, and where they may go. */
export interface Situation {
  readonly workspace: Workspace
  readonly activeMenu: AppMenuId
  readonly availableMenus: readonly AppMenuId[]
  /** What the open screen shows. */
  readonly screenContext: RecentWorkReport | null
}

export interface InvestigationRequest extends Situation {
  readonly message: string
  readonly documents: readonly NamedDocument[]
  /** The one of them that the message names. */
  readonly asked: NamedDocument | null
  readonly testDocumentId?: Id | null
  /** Oldest first. */
  readonly previousQuestions: readonly UserQuestion[]
  readonly now?: number
}

export type AiInvestigation = Awaited<ReturnType<typeof buildInvestigation>>

const MOST = { activities: 150, documents: 3 }
const DAY_MS = 86_400_000
const DOCUMENT_MENUS: readonly AppMenuId[] = ['docs', 'drafts', 'endpoint-test']
const ABOUT_TEST: readonly Words[] = [/테스트|오류|에러|실패/, /\b(?:test|error|fail)/i]
/** "That" alone would also take "documents that changed", and "this" would take "this week". */
const ABOUT_EARLIER: readonly Words[] = [
  /그|이\s*문서|해당|이전|방금/,
  /\b(?:its?|previous|just now)\b/i,
  /\b(?:this|that|the same) (?:document|doc|api|endpoint|one)\b/i,
  /\b(?:is|was|does|did|has|about) (?:this|that)\b|\b(?:this|that)\W*$/i,
]
const OWN_ACTIVITY_ONLY =
  '권한상 본인 활동만 조회됩니다. 다른 사람의 활동이 없다고 단정하지 마세요.'

/** Reads what a question needs. A read that fails is reported as unreadable, and fails nothing. */
export async function buildInvestigation(request: InvestigationRequest) {
  const { workspace, message, activeMenu, availableMenus, screenContext, documents } = request
  const [log, ...lists] = await Promise.all([
    find('activities', listDocumentActivities(workspace.id)),
    ...selectInvestigationSources(message, activeMenu, availableMenus).map(([name, read]) =>
      find(name, read(workspace.id)),
    ),
  ])
  const screen = screenContext?.menu === activeMenu ? screenContext : null
  const selection = await readSelection(request, screen?.restore ?? {})
  const link = await readNamedLink(request, lists)
  const focus = await chooseFocus(request, screen?.restore ?? {}, selection.documentId)

  const referenceTime = aiReferenceTime(request.now ?? Date.now())
  const activities = log.answer ?? []
  const relevant = filterActivities(activities, focus, namedDay(message, referenceTime))
  const inspected = focus ? [focus] : firstDocumentsOf(relevant, documents)
  const documentEvidence = await Promise.all(
    inspected.map((document) =>
      collectDocumentEvidence(document, message, filterActivities(activities, document, null)),
    ),
  )
  return {
    referenceTime,
    screen,
    sources: [
      toSource(
        { ...log, answer: log.answer && relevant },
        {
          mostItems: MOST.activities,
          limitation: workspace.currentUserRole === 'ADMIN' ? undefined : OWN_ACTIVITY_ONLY,
        },
      ),
      ...[...lists, ...selection.findings, ...link].map((finding) => toSource(finding)),
    ],
    documentEvidence,
    coverage: {
      inspectedDocumentCount: documentEvidence.length,
      workspaceDocumentCount: documents.length,
      allWorkspaceDocumentsInspected: documentEvidence.length === documents.length,
    },
  }
}

/** What is open on the screen, and the official document behind it. */
async function readSelection({ workspace, activeMenu }: Situation, restore: RecentWorkRestore) {
  const { reviewKind, reviewItemId, publishedDocumentId: publishedId } = restore
  const draftId = restore.documentDraftId ?? (reviewKind === 'documents' && reviewItemId)
  const categoryDraftId = restore.categoryDraftId ?? (reviewKind === 'categories' && reviewItemId)
  const findings: Finding[] = []
  const read = async <Answer>(name: string, reading: Promise<Answer>) => {
    const finding = await find(name, reading)
    findings.push(finding)
    return finding.answer
  }
  let shown: { readonly sourceDocumentId: Id | null } | null = null
  if (draftId && (activeMenu === 'drafts' || activeMenu === 'review-center')) {
    shown = await read('selectedDraft', getDocumentDraft(draftId, FRESH))
  }
  if (categoryDraftId) {
    await read('selectedCategoryDraft', getCategoryDraft(categoryDraftId, FRESH))
  }
  if (publishedId && activeMenu === 'shared') {
    const reading = getSharedDocument(workspace.id, publishedId, FRESH)
    shown = await read('selectedPublishedDocument', reading)
  }
  if (publishedId && activeMenu === 'received-shared') {
    const reading = getReceivedSharedDocument(workspace.id, publishedId, FRESH)
    await read('selectedReceivedDocument', reading)
  }
  return { findings, documentId: shown?.sourceDocumentId }
}

async function readNamedLink(
  { workspace, message }: InvestigationRequest,
  lists: readonly Finding[],
): Promise<Finding[]> {
  const links = lists.find(({ name }) => name === 'publicLinks')?.answer ?? []
  const named = (links as readonly PublicShareLink[]).map(({ id, label }) => ({ id, title: label }))
  const link = await matchDocumentInMessage(message, named)
  if (!link) return []
  const reading = getWorkspacePublicShareLinkDetail(workspace.id, link.id)
  return [await find('selectedPublicLink', reading)]
}

/** The document that the question is about. */
async function chooseFocus(
  {
    message,
    documents,
    asked,
    activeMenu,
    testDocumentId,
    previousQuestions,
  }: InvestigationRequest,
  restore: RecentWorkRestore,
  selectedId: Id | null | undefined,
): Promise<NamedDocument | null> {
  const byId = (wanted: Id | null | undefined) => documents.find(({ id }) => id === wanted)
  const focus =
    asked ??
    byId(DOCUMENT_MENUS.includes(activeMenu) ? restore.documentId : null) ??
    byId(mentions(message, ...ABOUT_TEST) ? testDocumentId : null) ??
    byId(selectedId)
  if (focus) return focus
  if (!mentions(message, ...ABOUT_EARLIER)) return null
  for (const earlier of previousQuestions.toReversed()) {
    const named = await documentAskedAbout(earlier, documents)
    if (named) return named
  }
  return null
}

function aiReferenceTime(now: number) {
  return {
    now: new Date(now).toISOString(),
    timeZone: DISPLAY_TIME_ZONE,
    today: seoulDateKey(now),
    yesterday: seoulDateKey(now - DAY_MS),
    timestampConvention: translate(
      'API의 시간대 없는 날짜·시각은 UTC입니다. 사용자에게는 Asia/Seoul로 변환하세요.',
    ),
  }
}

function namedDay(message: string, days: { today: string; yesterday: string }): string | null {
  if (/어제|yesterday/i.test(message)) return days.yesterday
  return /오늘|today/i.test(message) ? days.today : null
}

function filterActivities(
  activities: readonly WorkspaceActivity[],
  document: NamedDocument | null,
  day: string | null,
): WorkspaceActivity[] {
  return activities
    .filter(({ documentId }) => !document || documentId === document.id)
    .filter(({ createdAt }) => !day || seoulDateKey(createdAt) === day)
}

function firstDocumentsOf(
  activities: readonly WorkspaceActivity[],
  documents: readonly NamedDocument[],
): NamedDocument[] {
  return [...new Set(activities.flatMap(({ documentId }) => documentId ?? []))]
    .slice(0, MOST.documents)
    .flatMap((wanted) => documents.find(({ id }) => id === wanted) ?? [])
}
