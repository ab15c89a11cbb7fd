import type { Locator, Page } from 'playwright-core'
import { expect } from 'vitest'
import { listed } from './docsPage.ts'
import { waitFor } from './waitFor.ts'

export const rowOf = (page: Page, name: string) =>
  listed(page, name).locator('xpath=ancestor::*[@data-drag-key]')

/** Presses on a row and moves over the target; `height` is 0 at its top and 1 at its bottom. */
export async function carry(
  page: Page,
  name: string,
  target: Locator,
  height: number,
): Promise<void> {
  // No row can be taken up before the last one has arrived.
  await page.locator('.docs-tree-body[aria-busy="false"]').filter({ visible: true }).waitFor()
  await waitFor(async () => expect(await page.locator('[data-settling]').count()).toBe(0))
  await listed(page, name).hover()
  await page.mouse.down()
  const from = await rowOf(page, name).boundingBox()
  await page.mouse.move((from?.x ?? 0) + 120, (from?.y ?? 0) + 14, { steps: 2 })
  await page.locator('[data-dragged]').waitFor()
  const to = await target.boundingBox()
  if (!to) throw new Error('The target is not shown')
  for (const x of [100, 101]) await page.mouse.move(to.x + x, to.y + to.height * height)
}

export async function drop(page: Page, name: string, target: Locator, height = 0.5): Promise<void> {
  await carry(page, name, target, height)
  await page.locator('[data-drop]').waitFor()
  await page.mouse.up()
}
