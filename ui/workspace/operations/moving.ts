import { isBeingCreated } from '../lists/listIndexes.ts'
import { holdTurn, markStale, type Page } from '../page/page.ts'
import { isOpened, isSameTarget, type Records, type Target, targetOf } from '../page/pageState.ts'
import { takeStored } from '../page/refresh.ts'
import { mayDiscardEdits } from '../page/unsaved.ts'
import { writeFromNavigation } from '../page/write.ts'

/** Moves a document or category. It ends when the lists show the true places, also after a refusal. */
export async function moveItem<K extends 'document' | 'category'>(
  page: Page,
  target: Target<K>,
  failureText: string,
  move: () => Promise<Records[K]>,
): Promise<void> {
  if (isBeingCreated(target)) return
  const { open } = page.read()
  const isOpen = isOpened(open) && isSameTarget(targetOf(open), target)
  const turn = holdTurn(page)
  if (isOpen && !(await mayDiscardEdits(page))) return
  await writeFromNavigation(page, 'move', failureText, async () => {
    try {
      const record = await move()
      if (!isOpen) return markStale(page)
      turn.changeOpen(target.kind, (now) => {
        // The user has given up the edits up to the question, not those made since.
        const isGivenUp = now.form === open.form && now.form !== now.saved
        const base = isGivenUp ? { ...now, form: now.saved, formKey: now.formKey + 1 } : now
        return takeStored(base, { kind: target.kind, record, category: null })
      })
    } finally {
      await page.lists.reload()
    }
  })
}
