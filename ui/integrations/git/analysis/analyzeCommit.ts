import type { Id } from '../../../../contract/api/common.ts'
import type {
  GitAiPreview,
  GitAiRequest,
  GitAiSource,
  GitSyncConnection,
} from '../../../../contract/api/git.ts'
import { getGitAiSource, previewGitAiResult } from '../../../core/api/git.ts'
import { desktopBridge } from '../../../core/desktop.ts'
import { trackRequest } from '../../../core/http/requestActivity.ts'
import { translate } from '../../../core/language/translate.ts'
import { readLocalAiProvider } from '../../agent/providerStore.ts'
import { createClientTaskId, runAgentTask } from '../../agent/tasks.ts'
import { isKnownToBeUnusable } from '../../agent/toolStatus.ts'

/** What an analysis found, waiting for the user's decision. */
export interface GitAiReview {
  readonly connectionId: Id
  readonly categoryName: string | null
  readonly apiPathPrefix: string | null
  readonly fileCount: number
  readonly summary: string
  readonly warnings: readonly string[]
  /** What applying sends. */
  readonly request: GitAiRequest
  readonly preview: GitAiPreview
}

interface AnalysisOptions {
  readonly signal: AbortSignal
  /** Gets the Korean text of each phase. */
  readonly onPhase: (phase: string) => void
}

const ANALYZING = '커밋의 API 코드 분석 중'

/** Has the local AI read the commit that waits, and compares its answer. Changes no document. */
export async function analyzeCommit(
  workspaceId: Id,
  connection: GitSyncConnection,
  { signal, onPhase }: AnalysisOptions,
): Promise<GitAiReview> {
  if (!desktopBridge()?.runLocalAiTask) {
    throw new Error(translate('AI 분석은 최신 데스크톱 앱에서 사용할 수 있습니다.'))
  }
  if (!connection.aiProvider || connection.aiProvider !== readLocalAiProvider()) {
    throw new Error(translate('AI 연동 화면에서 현재 계정으로 사용할 AI를 먼저 연결해 주세요.'))
  }
  return trackRequest(async (tell) => {
    const enter = (phase: string, label: string, detail: string) => {
      signal.throwIfAborted()
      onPhase(phase)
      tell({ label: translate(label), detail: translate(detail) })
    }

    enter(
      '커밋 소스와 AI 연결 확인 중',
      '커밋 소스와 AI 연결을 확인하고 있어요',
      '선택한 커밋의 코드를 가져오고 AI 실행을 준비합니다.',
    )
    const gitSource = await readSource(workspaceId, connection.id, signal)

    enter(
      ANALYZING,
      'Git 커밋을 AI로 분석하고 있어요',
      '가져온 코드에서 API와 요청·응답을 확인합니다.',
    )
    const taskId = createClientTaskId('git')
    const result = await runAgentTask(
      { workspaceId, taskId, mode: 'git-import', provider: gitSource.aiProvider, gitSource },
      {
        signal,
        onPhase: (phase) => onPhase(phase === 'validating' ? '분석 결과 검증 중' : ANALYZING),
      },
    )
    if (result.mode !== 'source-import')
      throw new Error(translate('AI 분석 결과 형식을 확인해 주세요.'))

    enter(
      '기존 문서와 변경 사항 비교 중',
      '기존 문서와 비교하고 있어요',
      '분석 결과에서 추가·수정할 API를 확인합니다.',
    )
    const { jobId, commitSha } = gitSource
    const request = { jobId, commitSha, content: result.openApiJson }
    const preview = await previewGitAiResult(workspaceId, connection.id, request, signal)
    return {
      connectionId: connection.id,
      categoryName: connection.categoryName,
      apiPathPrefix: gitSource.apiPathPrefix,
      fileCount: gitSource.files.length,
      summary: result.summary,
      warnings: result.warnings,
      request: { ...request, baseline: preview.baseline },
      preview,
    }
  })
}

/** The commit's sources, unless the branch's tool is known to be of no use. */
async function readSource(
  workspaceId: Id,
  connectionId: Id,
  signal: AbortSignal,
): Promise<GitAiSource> {
  const [source, clients] = await Promise.all([
    getGitAiSource(workspaceId, connectionId, signal),
    desktopBridge()?.listLocalAiClients?.(),
  ])
  if (source.aiProvider !== readLocalAiProvider()) {
    throw new Error(
      translate('현재 계정의 AI 연결이 변경되었습니다. AI 연동 화면에서 다시 연결해 주세요.'),
    )
  }
  const tool = clients?.find(({ id }) => id === source.aiProvider)
  if (!tool || isKnownToBeUnusable(tool)) {
    throw new Error(translate('이 브랜치에 지정한 AI에 로그인한 뒤 AI 연결을 다시 확인해 주세요.'))
  }
  return source
}
