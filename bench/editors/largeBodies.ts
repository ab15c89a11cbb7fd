/*
 * Compares a window that holds large documents with one that holds only small ones, both served by
 * the same backend. The documents are added first, then the steps run in a fixed order: openings,
 * changes of menu, the elements that hidden editors keep, and keys. Each step counts on the tabs
 * and editors that earlier ones left open, so moving one changes what the others measure. Times
 * come back as one number for each page, large before small.
 */
import type { Locator, Page } from 'playwright-core'
import { startBackend } from '../../e2e/support/backend.ts'
import { startDesktop } from '../../e2e/support/desktop.ts'
import {
  action,
  addDocument,
  listed,
  open,
  openMenu,
  personalWorkspace,
  tab,
  titleField,
  unfoldTree,
  workArea,
} from '../../e2e/support/docsPage.ts'
import { signUp } from '../../e2e/support/users.ts'
import { manyFieldRows } from '../../ui/editors/sheet/sampleApiForm.ts'
import { buildDocumentBody } from '../../ui/model/payload.ts'
import { aDocumentForm } from '../../ui/model/testing/forms.ts'
import { longestTask, type Press, workOfPresses } from '../support/tasks.ts'
import { median } from '../support/times.ts'
import { against, workOfKeys } from './drawnTime.ts'
import { importRealBodies } from './realBodies.ts'

/** Fills the window. */
const SMALL = 30
/** What is shown before another document opens. */
const TINY = 5
/**
 * All different, because the title is made from the count and is what finds a document and its
 * tab.
 */
const EDITORS = [504, 503, 502, 501, 500]
/**
 * Both must be among the documents added to the large page. 500 is there as the last of the
 * editors.
 */
const BODIES = [500, 5_000]
const MENUS = ['대시보드', '설정']
const MENU_CHANGES = 20
/** Until a menu has loaded what it shows. */
const MENU_MS = 300
const OPENINGS = 3
const REST_MS = 800
const FULL = 'a window full'

const titleOf = (fields: number) => `${fields} fields`

/** In the whole application: a window with large bodies, beside one without. */
export async function measureLargeBodies(): Promise<void> {
  const backend = await startBackend()
  const desktops = [await startDesktop(backend.url), await startDesktop(backend.url)] as const
  const [{ page: large }, { page: small }] = desktops
  try {
    for (const page of [large, small]) await signUp(backend, page)
    await addBodies(large, [TINY, ...EDITORS, 5_000])
    await addBodies(small, [TINY, SMALL])
    const titles = [...BODIES.map(titleOf), ...(await importRealBodies(large))]
    for (const page of [large, small]) {
      await page.reload()
      await openMenu(page, 'API 문서')
      await unfoldTree(page)
    }

    for (const title of titles) await compareOpening(large, small, title)
    await openEditors(large, EDITORS)
    // Has to come before the small page opens its editor: the printed line compares five open
    // editors with none.
    await compareMenus(large, small)
    await openEditors(small, [SMALL])
    await compareKeptElements(large, small)
    // Before anything is typed, or the page would ask about it.
    await openEditors(large, [5_000])
    for (const fields of BODIES) await compareKeys(large, small, fields)
  } finally {
    for (const desktop of desktops) await desktop.end()
    await backend.end()
  }
}

/** A document for each number of fields. */
async function addBodies(page: Page, fieldCounts: readonly number[]): Promise<void> {
  const workspace = await personalWorkspace(page)
  for (const count of fieldCounts) {
    const form = aDocumentForm({
      title: titleOf(count),
      method: 'POST',
      requestBodyFormat: 'JSON',
      requestBodyFields: manyFieldRows(count),
    })
    await addDocument(page, workspace, buildDocumentBody(form))
  }
}

/** Each in a page of its own, as the tabs open them. */
async function openEditors(page: Page, fieldCounts: readonly number[]): Promise<void> {
  await openMenu(page, 'API 문서')
  for (const count of fieldCounts) await open(page, titleOf(count))
  for (const count of fieldCounts) {
    await tab(page, titleOf(count)).click()
    await action(page, '수정 시작').click()
    // Without this wait, the next tab could be pressed before the editor has appeared in this one.
    await titleField(page).waitFor()
  }
}

async function compareMenus(large: Page, small: Page): Promise<void> {
  const changes = [large, small].map((page): Press => {
    let menu = 0
    // Counted before use, and for each page apart: the presses go to 설정, 대시보드, 설정 and so on, so
    // none repeats the menu already shown.
    const act = () => openMenu(page, MENUS[++menu % MENUS.length] ?? '')
    return { page, type: 'click', act }
  })
  // What a first visit loads is no part of this.
  await workOfPresses(changes, MENUS.length, MENU_MS)
  const [time = 0, timeWithout = 0] = await workOfPresses(changes, MENU_CHANGES, MENU_MS)
  console.log(
    `a change of menu, five large editors open: ${against(time, timeWithout, 'none', 1.2)}`,
  )
}

async function compareKeptElements(large: Page, small: Page): Promise<void> {
  const keptIn = async (page: Page, editors: number) => {
    await openMenu(page, '설정')
    // What goes out of sight is taken away a frame later.
    await page.waitForTimeout(REST_MS)
    // For one editor, as the large page has five open and the small page one: 600 elements in the
    // large page count as 120.
    return (await page.locator('.docs-work-area table *').count()) / editors
  }
  const [kept, keptBySmall] = [await keptIn(large, EDITORS.length), await keptIn(small, 1)]
  const ratio = (kept / keptBySmall).toFixed(2)
  console.log(
    `elements that the tables of a hidden editor keep: ${kept.toFixed(0)}, ${FULL} ${keptBySmall} (${ratio} ×, at most 1)`,
  )
}

const PLACES = {
  name: async (page: Page) => titleField(page),
  description: async (page: Page) => workArea(page).getByLabel('문서 설명'),
  'middle of the table': cellInside,
}

async function compareKeys(large: Page, small: Page, fields: number): Promise<void> {
  await showEditor(large, fields)
  await showEditor(small, SMALL)
  for (const [place, fieldIn] of Object.entries(PLACES)) {
    // Looked up anew for each place, because cellInside also scrolls to its cell, which must
    // happen before the keys are timed.
    const places = [await fieldIn(large), await fieldIn(small)]
    const [time = 0, smallTime = 0] = await workOfKeys(places)
    console.log(`a key in the ${place}, ${titleOf(fields)}: ${against(time, smallTime, FULL, 1.3)}`)
  }
}

async function showEditor(page: Page, fields: number): Promise<void> {
  await tab(page, titleOf(fields)).click()
  const start = action(page, '수정 시작')
  // An editor may already be open in this tab, and then there is no start button to wait for.
  // isVisible does not wait, so one of the two must be there before it is asked.
  await start.or(titleField(page)).first().waitFor()
  if (await start.isVisible()) await start.click()
  await titleField(page).waitFor()
}

/** A cell halfway down the table, with rows all around it. */
async function cellInside(page: Page): Promise<Locator> {
  const table = workArea(page).locator('.spec-schema-list-editable tbody[style]')
  const place = await table.evaluate((rows) => {
    const { top, height } = rows.getBoundingClientRect()
    // Brings the middle of the rows to the middle of the window: with the top at 200, a height of
    // 20,000 and a window of 1,000, it scrolls by 9,700.
    rows.closest('.docs-content-area')?.scrollBy(0, top + height / 2 - innerHeight / 2)
    return Math.floor(Number(rows.closest('table')?.ariaRowCount) / 2) + 1
  })
  return table.locator(`[aria-rowindex="${place}"] [data-keyboard-column="desc"]`)
}

/** To read it, and then to edit it. */
async function compareOpening(large: Page, small: Page, title: string): Promise<void> {
  const documents = [
    [large, title],
    [small, titleOf(SMALL)],
  ] as const
  const reading: number[][] = [[], []]
  const editing: number[][] = [[], []]
  for (let run = 0; run < OPENINGS; run += 1) {
    // At once: neither has the other's work counted.
    await Promise.all(
      documents.map(async ([page, name], place) => {
        // Another document must be shown first, or the press below would find its document already
        // open.
        await open(page, titleOf(TINY))
        reading[place]?.push(await taskOfPress(page, listed(page, name)))
        editing[place]?.push(await taskOfPress(page, action(page, '수정 시작')))
        // Leaves the editor, so that the next run starts from reading again.
        await action(page, '뒤로가기').click()
      }),
    )
  }
  for (const [what, times] of Object.entries({ reading, editing })) {
    const [time = 0, smallTime = 0] = times.map(median)
    console.log(
      `longest task before ${what} "${title}": ${time.toFixed(0)} ms (at most 100), ${FULL} ${smallTime.toFixed(0)} ms`,
    )
  }
}

/** By the mouse alone: a locator would search the page meanwhile, and that would count. */
async function taskOfPress(page: Page, target: Locator): Promise<number> {
  await target.scrollIntoViewIfNeeded()
  const { x = 0, y = 0 } = (await target.boundingBox()) ?? {}
  return longestTask(page, async () => {
    await page.mouse.click(x + 4, y + 4)
    // Part of the watched time, so that work put off until after the press counts too.
    await page.waitForTimeout(REST_MS)
  })
}
