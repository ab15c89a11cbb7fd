import type {
  LocalAiChatResult,
  LocalAiClientStatus,
  LocalAiImportResult,
  LocalAiTaskProgress,
} from '../../contract/ai.ts'
import type { AppLanguage } from '../../contract/desktop.ts'
import { nativeText } from '../texts.ts'

/** What the page sent beside `mode` is unchecked until the runner has read it. */
export type RunnerTask = { readonly language: AppLanguage; readonly provider: unknown } & (
  | { readonly mode: 'source-import'; readonly sourcePath: string; additionalInstruction: string }
  | {
      readonly mode: 'workspace-chat'
      readonly message: unknown
      readonly context: unknown
      readonly history: unknown
    }
  | { readonly mode: 'git-import'; readonly gitSource: unknown }
)

export interface RunnerOptions {
  readonly signal: AbortSignal
  readonly onProgress?: (progress: Pick<LocalAiTaskProgress, 'phase'>) => void
}

export interface AccessOptions {
  readonly apiBaseUrl: string
  /** Carries the cookies of the signed-in user. */
  readonly fetch: (url: string, init?: RequestInit) => Promise<Response>
  readonly signal: AbortSignal
}

/** Finds the AI tools that are installed on this computer. */
export async function inspectLocalAiClients(): Promise<readonly LocalAiClientStatus[]> {
  throw notBuilt()
}

/** `openPath` answers with an error text, or with an empty one. */
export async function openLocalAiClient(
  _provider: unknown,
  _options: { readonly openPath: (path: string) => Promise<string> },
): Promise<true> {
  throw notBuilt()
}

/** Fails unless the signed-in user may use AI in this workspace. */
export async function requireLocalAiAccess(
  _workspaceId: unknown,
  _options: AccessOptions,
): Promise<void> {
  throw notBuilt()
}

/** Runs one task with the chosen tool. */
export async function runLocalAiTask(
  _task: RunnerTask,
  _options: RunnerOptions,
): Promise<LocalAiImportResult | LocalAiChatResult> {
  throw notBuilt()
}

function notBuilt(): Error {
  return new Error(nativeText('이 버전에서는 아직 제공하지 않는 기능입니다.'))
}
