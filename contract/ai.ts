import type { GitAiSource, LocalAiProviderId } from './api/git.ts'
import type { HttpMethod } from './api/rows.ts'
import type { AppMenuId } from './menus.ts'

export type LocalAiAuthStatus =
  'not-installed' | 'cli-required' | 'ready' | 'unknown' | 'login-required'

export interface LocalAiClientStatus {
  readonly id: LocalAiProviderId
  readonly name: string
  readonly installed: boolean
  readonly cliInstalled: boolean
  readonly appInstalled: boolean
  readonly authenticated: boolean
  readonly authStatus: LocalAiAuthStatus
  readonly version: string | null
  readonly canLaunch: boolean
}

/** A project folder that the user attached. The page never learns its path. */
export interface LocalAiSourceHandle {
  readonly id: string
  readonly name: string
  readonly kind: 'directory'
}

export interface AiChatTurn {
  readonly role: 'user' | 'assistant'
  readonly content: string
}

interface LocalAiTask {
  readonly workspaceId: number
  readonly taskId: string
  readonly provider: LocalAiProviderId
}

export type LocalAiTaskRequest =
  | (LocalAiTask & { mode: 'source-import'; sourceId: string; additionalInstruction: string })
  | (LocalAiTask & {
      mode: 'workspace-chat'
      message: string
      context: Record<string, unknown>
      history: readonly AiChatTurn[]
    })
  | (LocalAiTask & { mode: 'git-import'; gitSource: GitAiSource })

export type LocalAiTaskMode = LocalAiTaskRequest['mode']

export type LocalAiTaskPhase = 'checking-source' | 'analyzing' | 'validating'

export interface LocalAiTaskProgress {
  readonly taskId: string
  readonly phase: LocalAiTaskPhase
}

export interface LocalAiImportResult {
  readonly mode: 'source-import'
  readonly summary: string
  readonly openApiJson: string
  readonly warnings: readonly string[]
}

export interface LocalAiChatResult {
  readonly mode: 'workspace-chat'
  /** Markdown. */
  readonly message: string
  readonly actions: readonly AiChangeProposal[]
  readonly shortcuts: readonly AiNavigationShortcut[]
  readonly warnings: readonly string[]
}

/** A change that is applied only after the user confirms it; null members stay as they are. */
export interface AiChangeProposal {
  readonly type: 'CREATE_CATEGORY' | 'UPDATE_DOCUMENT'
  readonly reason: string
  readonly documentId: number | null
  readonly categoryName: string | null
  readonly parentCategoryId: number | null
  readonly title: string | null
  readonly description: string | null
  readonly method: HttpMethod | null
  readonly endpoint: string | null
  readonly changeCategory: boolean
  readonly categoryId: number | null
}

export interface AiNavigationShortcut {
  readonly target: AppMenuId
  readonly label: string
  readonly description: string
  readonly documentId: number | null
  readonly versionId: number | null
}
