import type {
  LocalAiChatResult,
  LocalAiImportResult,
  LocalAiTaskPhase,
  LocalAiTaskRequest,
} from '../../../contract/ai.ts'
import { desktopBridge } from '../../core/desktop.ts'
import { translate } from '../../core/language/translate.ts'

const CANNOT_CANCEL =
  '분석 취소 기능을 사용하려면 Quorvane 데스크톱 앱을 완전히 종료한 뒤 다시 실행해 주세요.'

interface TaskOptions {
  /** Ends the tool on this computer, which would otherwise run on at the user's cost. */
  readonly signal: AbortSignal
  readonly onPhase?: (phase: LocalAiTaskPhase) => void
}

/**
 * Has the host run one task; its failures are for `describeLocalAiBridgeError`.
 * Once the host has taken a cancel, it fails with the signal's reason.
 */
export async function runAgentTask(
  request: LocalAiTaskRequest,
  { signal, onPhase }: TaskOptions,
): Promise<LocalAiImportResult | LocalAiChatResult> {
  signal.throwIfAborted()
  const bridge = desktopBridge()
  if (!bridge?.runLocalAiTask) {
    throw new Error(translate('AI 작업 기능을 사용하려면 데스크톱 앱을 다시 실행해 주세요.'))
  }
  const unsubscribe =
    onPhase &&
    bridge.onLocalAiTaskProgress?.(({ taskId, phase }) => {
      if (taskId === request.taskId && !signal.aborted) onPhase(phase)
    })
  // An older host may not tell of phases, nor be able to end a task.
  if (!unsubscribe) onPhase?.('analyzing')
  let cancel = () => {}
  try {
    return await new Promise((resolve, reject) => {
      cancel = () =>
        bridge.cancelLocalAiTask
          ? bridge.cancelLocalAiTask(request.taskId).then(() => reject(signal.reason), reject)
          : reject(new Error(translate(CANNOT_CANCEL)))
      signal.addEventListener('abort', cancel)
      bridge.runLocalAiTask(request).then(resolve, (error) => signal.aborted || reject(error))
    })
  } finally {
    signal.removeEventListener('abort', cancel)
    unsubscribe?.()
  }
}

export function createClientTaskId(prefix: string): string {
  return `${prefix}-${Date.now()}-${Math.random().toString(36).slice(2, 8)}`
}
