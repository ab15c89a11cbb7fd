import type { AiChangeProposal, AiChatTurn, AiNavigationShortcut } from '../../../../contract/ai.ts'
import type { Id } from '../../../../contract/api/common.ts'
import type { UserQuestion } from '../documentNames.ts'

/** An entry of the conversation. */
export interface AssistantMessage extends AiChatTurn, UserQuestion {
  /** `content` is a source text of ours, and follows the language. */
  readonly uiCopy?: boolean
  readonly warnings?: readonly string[]
  readonly proposals?: Proposals
  readonly shortcuts?: readonly Shortcut[]
}

export interface Proposals {
  readonly actions: readonly AiChangeProposal[]
  readonly names: WorkspaceNames
  /** The latest version of each document when the question was asked. */
  readonly versions: ReadonlyMap<Id, number | null>
}

/** What the ids were called when the question was asked. */
export interface WorkspaceNames {
  readonly documents: ReadonlyMap<Id, string>
  readonly categories: ReadonlyMap<Id, string>
}

export interface Shortcut extends Pick<AiNavigationShortcut, 'target' | 'label' | 'description'> {
  readonly document?: ShortcutDocument
}

export interface ShortcutDocument {
  readonly id: Id
  readonly title: string
  readonly versionId?: Id
}
