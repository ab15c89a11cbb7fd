import type { AiChatTurn } from '../../../../contract/ai.ts'
import type { Id } from '../../../../contract/api/common.ts'
import type { LocalAiProviderId } from '../../../../contract/api/git.ts'
import { listCategories } from '../../../core/api/categories.ts'
import { listDocuments } from '../../../core/api/documents.ts'
import { desktopBridge } from '../../../core/desktop.ts'
import { translate } from '../../../core/language/translate.ts'
import type { EndpointTestContext } from '../../../core/screens/endpointTestContext.ts'
import { currentLocalAiAccountId, readLocalAiProvider } from '../../agent/providerStore.ts'
import { createClientTaskId, runAgentTask } from '../../agent/tasks.ts'
import { documentAskedAbout, replaceDocumentIdsWithTitles } from '../documentNames.ts'
import { buildAiChatContext } from '../evidence/chatContext.ts'
import { buildInvestigation, type Situation } from '../evidence/investigation.ts'
import type { AssistantMessage } from './message.ts'
import { withinRights } from './proposals.ts'
import { resolveShortcuts } from './shortcuts.ts'

interface Question {
  readonly asked: AssistantMessage
  /** The conversation before it. */
  readonly earlier: readonly AssistantMessage[]
  readonly situation: Situation
  readonly latestTest: EndpointTestContext | null
  readonly accountId: Id | null
  readonly provider: LocalAiProviderId
}

const LEFT_OUT =
  '여기서 적용할 수 없는 제안은 제외했습니다. 문서 이동과 카테고리 생성은 관리자가 API 문서 화면에서 합니다.'
const HISTORY = { turns: 10, length: 2000 }

/** Gathers the evidence, asks the user's AI tool, and puts its answer into the user's words. */
export async function askAgent(question: Question, signal: AbortSignal): Promise<AssistantMessage> {
  const { earlier, situation, latestTest, accountId, provider } = question
  const text = question.asked.content
  const workspaceId = situation.workspace.id
  if (!desktopBridge()?.runLocalAiTask) {
    fail('AI 채팅 기능을 사용하려면 Quorvane 데스크톱 앱을 완전히 종료한 뒤 다시 실행해 주세요.')
  }
  const requireSameAgent = (complaint: string) => {
    signal.throwIfAborted()
    const isSame = currentLocalAiAccountId() === accountId && readLocalAiProvider() === provider
    if (!isSame) fail(complaint)
  }

  const [categories, listed] = await Promise.all([
    listCategories(workspaceId, { fresh: true }).catch(() => null),
    listDocuments(workspaceId, undefined, { fresh: true }).catch(() => null),
  ])
  requireSameAgent('AI 연결이 변경되었습니다. 에이전트를 연결한 뒤 다시 요청해 주세요.')
  const documents = listed ?? []
  const asked = await documentAskedAbout(question.asked, documents)
  const investigation = await buildInvestigation({
    ...situation,
    message: text,
    documents,
    asked,
    testDocumentId: latestTest?.documentId,
    previousQuestions: earlier.filter(({ role }) => role === 'user'),
  })
  requireSameAgent('AI 연결이 변경되었습니다. 다시 요청해 주세요.')

  const material = { provider, investigation, latestTest, categories, documents: listed }
  const answer = await runAgentTask(
    {
      workspaceId,
      taskId: createClientTaskId('chat'),
      mode: 'workspace-chat',
      provider,
      message: text,
      context: buildAiChatContext(situation, material),
      history: toHistory([...earlier, question.asked]),
    },
    { signal },
  )
  if (answer.mode !== 'workspace-chat') fail('AI 대화 결과 형식이 올바르지 않습니다.')

  const names = {
    documents: new Map(documents.map(({ id, title }) => [id, title])),
    categories: new Map(categories?.map(({ id, name }) => [id, name])),
  }
  const versions = new Map(documents.map((row) => [row.id, row.latestVersionNumber]))
  const withTitles = (words: string) => replaceDocumentIdsWithTitles(words, names.documents)
  const offered = answer.actions.map((action) => withinRights(action, situation.workspace))
  const isCut = offered.some((action, index) => action !== answer.actions[index])
  const actions = offered
    .filter((action) => action !== null)
    .map((action) => ({ ...action, reason: withTitles(action.reason) }))
  return {
    role: 'assistant',
    content: withTitles(answer.message),
    warnings: [...answer.warnings.map(withTitles), ...(isCut ? [translate(LEFT_OUT)] : [])],
    ...(actions.length > 0 && { proposals: { actions, names, versions } }),
    shortcuts: resolveShortcuts(answer, {
      question: text,
      asked,
      availableMenus: situation.availableMenus,
      documents,
      evidence: investigation.documentEvidence,
    }),
  }
}

function toHistory(turns: readonly AiChatTurn[]): AiChatTurn[] {
  return turns
    .slice(-HISTORY.turns)
    .map(({ role, content }) => ({ role, content: content.slice(0, HISTORY.length) }))
}

function fail(sourceText: string): never {
  throw new Error(translate(sourceText))
}
