import { setTimeout as wait } from 'node:timers/promises'
import type { Page } from 'playwright-core'

/** A dialog takes no such key before anybody can have read it. */
const READING_MS = 300

/** Presses a button of the open dialog; left out, the one that has the focus as it opens. */
export async function answerByKey(
  page: Page,
  answer = page.locator('[role$="dialog"] button:focus'),
): Promise<void> {
  await answer.waitFor()
  await wait(READING_MS)
  await answer.press('Enter')
}
