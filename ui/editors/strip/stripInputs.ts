import type { ReactNode } from 'react'
import type { DocumentStatus } from '../../../contract/api/documents.ts'
import type { DraftStatus, ReplacedSection } from '../../../contract/api/drafts.ts'
import type { Message } from '../../core/message.ts'

/** What a page says and offers in the head of the document that it edits. */
export interface EditorStrip extends StripBasics {
  readonly onBack: () => void
  /** For an editor that has something to report, such as a pasted sample. */
  readonly onMessage: (message: Message) => void
}

/** The same for a document that is read. */
export interface ViewerStrip extends StripBasics {
  readonly status: DocumentStatus
  /** Null for an official document. */
  readonly draftStatus: DraftStatus | null
}

interface StripBasics {
  readonly workspaceName: string
  readonly message: Message
  /** Of a draft: which colleagues wrote it. */
  readonly byline?: string | undefined
  /** Why the draft was last rejected. */
  readonly reviewComment?: string | null
  /** Only for a draft. */
  readonly replacedSections?: readonly ReplacedSection[] | undefined
  readonly onOpenEndpointTest?: () => void
  /** The buttons at the end of the strip. */
  readonly actions: ReactNode
}
