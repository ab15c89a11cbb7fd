import type { Page } from 'playwright-core'
import { against, keyPressTime, type OpenSheet } from './drawnTime.ts'

/** The whole guide editor, with the check for unsaved changes. */
export async function measureGuide(open: OpenSheet): Promise<void> {
  const few = await keyInSecondCard(await open({ page: 'guide', blocks: 5 }))
  const many = await keyInSecondCard(await open({ page: 'guide', blocks: 500 }))
  console.log(`a key in a guide of 500 blocks: ${against(many, few, '5 blocks', 1.5)}`)

  const guide = await open({ page: 'guide', letters: 100_000 })
  await guide.locator('.guide-block-opener').press('Enter')
  const inGuide = await keyIn(guide, '.ProseMirror p')
  const alone = await keyIn(
    await open({ page: 'richTextAlone', letters: 100_000 }),
    '.ProseMirror p',
  )
  console.log(`a key in a guide of 100 KB: ${against(inGuide, alone, 'rich text alone', 1.5)}`)
}

async function keyInSecondCard(page: Page): Promise<number> {
  await page.locator('.guide-block-opener').nth(1).click()
  return keyIn(page, '.guide-form input')
}

async function keyIn(page: Page, selector: string): Promise<number> {
  const time = await keyPressTime(page.locator(selector).first())
  await page.close()
  return time
}
