import type { CategoryDeletion } from '../../../contract/api/categories.ts'
import type { ExpectedDeletion } from '../../../contract/api/common.ts'
import { confirmAction } from '../../core/dialogs/decisionQueue.ts'
import {
  asChanged,
  type DeletionQuestion,
  isOtherDeletion,
} from '../../core/dialogs/deletionQuestion.ts'
import { deleteOwn } from '../../core/events/ownDeletions.ts'
import { dispatchWorkspaceResourcesDeleted } from '../../core/events/workspaceEvents.ts'
import { holdTurn, type Page, type Turn } from '../page/page.ts'
import { showNothing } from '../page/show.ts'
import { write } from '../page/write.ts'

interface OpenDeletion {
  /** "document:12" */
  readonly targetKey: string
  readonly ask: () => Promise<DeletionQuestion>
  readonly call: (confirmed: ExpectedDeletion) => Promise<CategoryDeletion>
  readonly failureText: string
}

/** Deletes what is open, with all that the question named. When that has changed meanwhile, it asks anew. */
export async function deleteOpen(page: Page, deletion: OpenDeletion): Promise<void> {
  const { targetKey, ask, call, failureText } = deletion
  let question = await confirmed(page, ask())
  while (question) {
    const { expectedState } = question
    let hasChanged = false
    await write(page, 'delete', failureText, (turn) =>
      deleteOwn(targetKey, async () => {
        try {
          const deleted = await call({ expectedState })
          if (turn.isCurrent()) showNothing(page)
          dispatchWorkspaceResourcesDeleted({ workspaceId: page.workspace.id, ...deleted })
        } catch (failure) {
          // Whoever has left is told, not asked.
          if (!turn.isCurrent() || !isOtherDeletion(failure)) throw failure
          hasChanged = true
        }
      }),
    )
    question = hasChanged ? await confirmed(page, ask().then(asChanged)) : null
  }
}

const lastPress = new WeakMap<Page, Turn>()

/**
 * The question, if the user agrees. It waits for the backend: until it stands, they may open something else, or press
 * again.
 */
async function confirmed(
  page: Page,
  asking: Promise<DeletionQuestion>,
): Promise<DeletionQuestion | null> {
  const turn = holdTurn(page)
  lastPress.set(page, turn)
  const question = await asking
  if (lastPress.get(page) !== turn || !turn.isCurrent()) return null
  return (await confirmAction(question.text)) && turn.isCurrent() ? question : null
}
