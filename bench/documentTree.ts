// Whether a tree of 5,000 documents feels like one of 500, in the whole application.
import type { Locator, Page } from 'playwright-core'
import { toStored } from '../backend/content/stored.ts'
import { addDocument, addVersion } from '../backend/documents/rules.ts'
import { startBackend } from '../e2e/support/backend.ts'
import { startDesktop } from '../e2e/support/desktop.ts'
import { openMenu, unfoldTree } from '../e2e/support/docsPage.ts'
import { signIn } from '../e2e/support/users.ts'
import { apiDocument, changeFolder, PASSWORD, seed } from './backend/seed.ts'
import { against, medianDrawnTime, medianOfRuns } from './editors/drawnTime.ts'
import { longestHold } from './support/frames.ts'
import { timeOf } from './support/sight.ts'

const READING_MS = 400
const PRESS_MS = 80
const SELECTIONS = 11
const RUNS = 5
/** Fields of a body that fills the window, and of a large one. */
const BODIES = { full: 30, large: 500 } as const
/** Every title begins with it, so its first letter opens the whole tree. */
const WORD = 'change'

const few = await measure(500)
const many = await measure(5_000)
console.log(`drawing 5,000 open rows: ${against(many.drawing, few.drawing, '500', 12)}`)
console.log(`slowest key in the search: ${against(many.key, few.key, '500', 12)}`)
console.log(`selecting among 5,000: ${against(many.selecting, many.drawing, 'drawing', 0.1)}`)
console.log(`one that was read before: ${against(many.again, many.drawing, 'drawing', 0.1)}`)
console.log(`selecting among 500: ${few.selecting.toFixed(0)} ms`)
console.log(
  `until the document is drawn: ${many.opening.toFixed(0)} ms, among 500 ${few.opening.toFixed(0)} ms`,
)
console.log(
  `until one with ${BODIES.large} fields is drawn: ${against(many.openingLarge, many.openingFull, 'a window full', 1.3)}`,
)
console.log(`elements a row: ${many.elementsPerRow.toFixed(1)} (at most 6)`)

async function measure(documentCount: number) {
  const backend = await startBackend()
  const [workspace] = await seed(backend.dataFolder, 1, 1, documentCount)
  if (workspace) await seedBodies(backend.dataFolder, workspace.id)
  const { page, end } = await startDesktop(backend.url)
  try {
    await signIn(page, { username: workspace?.usernames[0] ?? '', password: PASSWORD })
    await openMenu(page, 'API 문서')
    const key = await medianOfRuns(() => slowestKey(page))
    await unfoldTree(page)
    const drawing = await medianOfRuns(() => drawingTime(page))
    const rows = page.locator('[data-drag-key^="document"]')
    await rows.nth(documentCount + 2 * RUNS - 1).waitFor({ state: 'attached' })
    const elements = await page.locator('.docs-tree *').count()
    const titles = rows.locator('.app-tree-title')
    return {
      key,
      drawing,
      selecting: await selectingTime(page),
      again: await selectingTime(page),
      opening: await medianOfRuns(
        (run) => openingTime(page, titles.nth(SELECTIONS + 1 + run)),
        RUNS,
      ),
      openingFull: await medianOfRuns(
        (run) => openingTime(page, bodyIn(titles, 'full', run)),
        RUNS,
      ),
      openingLarge: await medianOfRuns(
        (run) => openingTime(page, bodyIn(titles, 'large', run)),
        RUNS,
      ),
      elementsPerRow: elements / documentCount,
    }
  } finally {
    await end()
    await backend.end()
  }
}

function bodyTitle(body: keyof typeof BODIES, run: number): string {
  return `Change of a ${body} body ${run}`
}

function bodyIn(titles: Locator, body: keyof typeof BODIES, run: number): Locator {
  return titles.getByText(bodyTitle(body, run), { exact: true })
}

/** One for each run: what was read before opens from memory. */
function seedBodies(dataFolder: string, workspaceId: number): Promise<void> {
  return changeFolder(dataFolder, (change) => {
    for (const body of ['full', 'large'] as const) {
      for (let run = 0; run < RUNS; run += 1) {
        const small = apiDocument('much')
        const requestFields = Array.from({ length: BODIES[body] / 10 }, () =>
          small.requestFields.slice(0, 10),
        )
          .flat()
          .map((field, sortOrder) => ({ ...field, fieldName: `field${sortOrder}`, sortOrder }))
        const stored = toStored({ ...small, title: bodyTitle(body, run), requestFields })
        addVersion(change, addDocument(change, workspaceId, null, stored), stored, null)
      }
    }
  })
}

/** The longest that a letter holds the page, with all that it puts off and the answer of the backend. */
async function slowestKey(page: Page): Promise<number> {
  const field = page.locator('.app-tree-search input')
  await field.focus()
  const longest = await longestHold(page, async () => {
    for (const letter of WORD) {
      await page.keyboard.press(letter)
      await page.locator('.app-tree-search p', { hasText: '검색된 문서' }).waitFor()
    }
  })
  await field.fill('')
  return longest
}

/** From the end of a search that found nothing until all rows are painted. */
async function drawingTime(page: Page): Promise<number> {
  await page.locator('.app-tree-search input').fill('nothing like it')
  await page.locator('.app-tree-search p', { hasText: '검색 결과가 없습니다.' }).waitFor()
  return page.locator('.app-search-clear').evaluate(async (clear: HTMLElement) => {
    const start = performance.now()
    clear.click()
    while (!document.querySelector('.docs-tree')) await new Promise(requestAnimationFrame)
    await new Promise((resolve) => setTimeout(resolve))
    return performance.now() - start
  })
}

/** From the press until the row is painted as the current one. The former document still stands then. */
async function selectingTime(page: Page): Promise<number> {
  const first = page.locator('[data-drag-key^="document"]').first()
  await first.scrollIntoViewIfNeeded()
  const { x = 0, y = 0, height = 0 } = (await first.boundingBox()) ?? {}
  let index = 0
  // By the mouse alone: a locator would search the whole tree during the press, and that would count.
  return medianDrawnTime(page, 'click', SELECTIONS, async () => {
    await page.waitForTimeout(READING_MS)
    index += 1
    await page.mouse.click(x + 100, y + (index + 0.5) * height, { delay: PRESS_MS })
  })
}

/** From the press until the document of this row, which was never read, has replaced the former. */
async function openingTime(page: Page, row: Locator): Promise<number> {
  await row.scrollIntoViewIfNeeded()
  const title = (await row.textContent()) ?? ''
  const { x = 0, y = 0 } = (await row.boundingBox()) ?? {}
  await page.waitForTimeout(READING_MS)
  return timeOf(page, ['.docs-strip-title h1', title, 'click'], () =>
    page.mouse.click(x + 4, y + 4, { delay: PRESS_MS }),
  )
}
