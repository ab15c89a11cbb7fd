import { isBeingCreated } from '../lists/listIndexes.ts'
import { holdTurn, markStale, type Page } from '../page/page.ts'
import type { Records, Target } from '../page/pageState.ts'
import { takeStored } from '../page/refresh.ts'
import { endOfWrite, writeFromNavigation } from '../page/write.ts'

/**
 * Moves a document or category. What is typed into it stays, and is stored at the new place. It ends
 * when the lists show the true places, also after a refusal.
 */
export async function moveItem<K extends 'document' | 'category'>(
  page: Page,
  target: Target<K>,
  failureText: string,
  move: () => Promise<Records[K]>,
): Promise<void> {
  if (isBeingCreated(target)) return
  const turn = holdTurn(page)
  await writeFromNavigation(page, 'move', failureText, async () => {
    // A running save makes a version, which the move has to expect.
    await endOfWrite(page)
    try {
      const record = await move()
      turn.changeOpen(target.kind, (now) =>
        now.record.id === target.id
          ? takeStored(now, { kind: target.kind, record, category: null })
          : now,
      )
    } finally {
      // Its place decides what the open thing inherits.
      markStale(page)
      await page.lists.reload()
    }
  })
}
