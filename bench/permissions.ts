// Whether the cost of the detailed permissions grows no faster than the number of documents, and a tick stays as quick
// in a large team as in a small one.
import type { Page } from 'playwright-core'
import { startBackend } from '../e2e/support/backend.ts'
import { startDesktop } from '../e2e/support/desktop.ts'
import { openMenu } from '../e2e/support/docsPage.ts'
import { signIn } from '../e2e/support/users.ts'
import { changeFolder, PASSWORD, seed } from './backend/seed.ts'
import { against, medianOfRuns } from './editors/drawnTime.ts'
import { type Press, workOfPresses } from './support/tasks.ts'

const few = await measure(500)
const many = await measure(5_000)
console.log(`opening with 5,000 documents: ${against(many.opening, few.opening, '500', 12)}`)
console.log(`a key that finds them all: ${against(many.finding, few.finding, '500', 12)}`)
const [inLargeTeam = 0, inSmallTeam = 0] = await tickTimes(200, 5)
console.log(`a tick with 200 members: ${against(inLargeTeam, inSmallTeam, '5', 5)}`)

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

/** For teams of so many members, of whom all but the first can be given rights. */
async function tickTimes(...memberCounts: readonly number[]): Promise<number[]> {
  const backend = await startBackend()
  const desktops = await Promise.all(memberCounts.map(() => startDesktop(backend.url)))
  try {
    const ticks: Press[] = []
    for (const [index, { page }] of desktops.entries()) {
      const [team] = await seed(backend.dataFolder, 1, memberCounts[index], 10)
      const username = team?.usernames[0] ?? ''
      await changeFolder(
        backend.dataFolder,
        ({ database }) =>
          database.run`
            UPDATE members SET role = 'VIEWER'
            WHERE workspace_id = ${team?.id ?? 0}
              AND user_id <> (SELECT id FROM accounts WHERE username = ${username})`,
      )
      await signIn(page, { username, password: PASSWORD })
      await openMenu(page, '설정')
      await page.getByRole('tab', { name: '멤버 및 권한' }).click()
      await page.getByRole('button', { name: '세부 권한' }).click()
      await page.locator('.admin-grants-table input:enabled').first().focus()
      ticks.push({ page, type: 'click', act: () => page.keyboard.press('Space') })
    }
    await workOfPresses(ticks, 5)
    return await workOfPresses(ticks, 21)
  } finally {
    for (const { end } of desktops) await end()
    await backend.end()
  }
}
