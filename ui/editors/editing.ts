import type { Id } from '../../contract/api/common.ts'
import type { ApiForm, DocumentForm } from '../model/payload.ts'
import type { HeaderEditRow } from '../model/rows.ts'
import type { EditorStrip } from './strip/stripInputs.ts'

/**
 * How an editor edits: one call for one action of the user, with an update that does nothing else. The function
 * never changes its identity, so that sections and rows can be memoised.
 */
export type Change<Form> = (update: (form: Form) => Form) => void

/** What the editors of all three kinds of documents get. While `formKey` is the same, an editor takes no value back. */
export interface DocumentEditorProps {
  readonly form: DocumentForm
  /** Another one for a form that was replaced from outside. All but a guide's editor are then built anew. */
  readonly formKey: number
  /** The form as it was last stored. */
  readonly saved: DocumentForm
  readonly change: Change<DocumentForm>
  readonly workspace: EditedWorkspace
  readonly category: CategoryInForce
  readonly strip: EditorStrip
  /** Only where a save makes a version. It belongs to that save and is no part of the form. */
  readonly versionMemo?: VersionMemo
}

/** What guides and interface documents edit below the strip. */
export type TextForm = Omit<DocumentForm, keyof ApiForm | 'title' | 'documentType'>

export interface EditedWorkspace {
  readonly id: Id
  readonly xmlEnabled: boolean
}

/** What the document's category passes down to it, inherited values included. */
export interface CategoryInForce {
  readonly baseUrl: string | null
  readonly headers: readonly HeaderEditRow[]
}

export interface VersionMemo {
  readonly text: string
  readonly onChange: (text: string) => void
}
