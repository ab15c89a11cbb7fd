// Whether the cost of the detailed permissions grows no faster than the number of documents.
import type { Page } from 'playwright-core'
import { startBackend } from '../e2e/support/backend.ts'
import { startDesktop } from '../e2e/support/desktop.ts'
import { openMenu } from '../e2e/support/docsPage.ts'
import { signIn } from '../e2e/support/users.ts'
import { PASSWORD, seed } from './backend/seed.ts'
import { against, medianOfRuns } from './editors/drawnTime.ts'

const few = await measure(500)
const many = await measure(5_000)
console.log(`opening with 5,000 documents: ${against(many.opening, few.opening, '500', 12)}`)
console.log(`a key that finds them all: ${against(many.finding, few.finding, '500', 12)}`)

async function measure(documentCount: number) {
  const backend = await startBackend()
  const [workspace] = await seed(backend.dataFolder, 1, 4, documentCount, documentCount / 10)
  const { page, end } = await startDesktop(backend.url)
  try {
    await signIn(page, { username: workspace?.usernames[0] ?? '', password: PASSWORD })
    const opening = await medianOfRuns(() => openingTime(page))
    const finding = await medianOfRuns(() => findingTime(page, documentCount))
    return { opening, finding }
  } finally {
    await end()
    await backend.end()
  }
}

/** From the press until tree and members are painted, with the answers of the backend. */
async function openingTime(page: Page): Promise<number> {
  await page.reload()
  await openMenu(page, '설정')
  await page.getByRole('tab', { name: '멤버 및 권한' }).click()
  return page.locator('.admin-permissions-entry').evaluate(async (entry: HTMLElement) => {
    const start = performance.now()
    entry.click()
    while (!document.querySelector('.admin-grants-table')) await new Promise(requestAnimationFrame)
    await new Promise((resolve) => setTimeout(resolve))
    return performance.now() - start
  })
}

/** The worst key: from one that every document matches until all of them are painted. */
async function findingTime(page: Page, documentCount: number): Promise<number> {
  const field = page.locator('.admin-permissions .app-tree-search input')
  await field.fill('')
  await page.locator('.admin-permissions .is-folder').first().waitFor()
  const watch = await field.evaluateHandle((input, count) => {
    const rows = document.getElementsByClassName('app-tree-row')
    const time = new Promise<Event>((resolve) => input.addEventListener('keydown', resolve)).then(
      async (key) => {
        while (rows.length < count) await new Promise(requestAnimationFrame)
        await new Promise((resolve) => setTimeout(resolve))
        return performance.now() - key.timeStamp
      },
    )
    return { time }
  }, documentCount)
  await field.press('/')
  return watch.evaluate(({ time }) => time)
}
