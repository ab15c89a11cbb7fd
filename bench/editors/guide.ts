/*
 * Compares a key in a long guide with one in a short guide, and a key in a guide's rich text with
 * one in the same length of text alone. Both pages of a pair are opened before either is measured.
 */
import type { Page } from 'playwright-core'
import { against, type OpenSheet, workOfKeys } from './drawnTime.ts'

/** The whole guide editor, with the check for unsaved changes. */
export async function measureGuide(open: OpenSheet): Promise<void> {
  const long = await withOpenCard(await open({ page: 'guide', blocks: 500 }), 1)
  const short = await withOpenCard(await open({ page: 'guide', blocks: 5 }), 1)
  const [many = 0, few = 0] = await keysIn('.guide-form input', long, short)
  console.log(`a key in a guide of 500 blocks: ${against(many, few, '5 blocks', 1.5)}`)

  const guide = await withOpenCard(await open({ page: 'guide', letters: 100_000 }), 0)
  const text = await open({ page: 'richTextAlone', letters: 100_000 })
  const [inGuide = 0, alone = 0] = await keysIn('.ProseMirror p', guide, text)
  console.log(`a key in a guide of 100 KB: ${against(inGuide, alone, 'rich text alone', 1.5)}`)
}

async function withOpenCard(page: Page, index: number): Promise<Page> {
  await page.locator('.guide-block-opener').nth(index).press('Enter')
  return page
}

/**
 * Measures both pages in one go and returns the times in the order of the pages. It closes them,
 * so a caller cannot use them again.
 */
async function keysIn(selector: string, one: Page, other: Page): Promise<readonly number[]> {
  const times = await workOfKeys([one, other].map((page) => page.locator(selector).first()))
  await one.close()
  await other.close()
  return times
}
