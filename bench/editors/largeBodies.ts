import type { Locator, Page } from 'playwright-core'
import { startBackend } from '../../e2e/support/backend.ts'
import { startDesktop } from '../../e2e/support/desktop.ts'
import {
  action,
  addDocument,
  open,
  openMenu,
  personalWorkspace,
  tab,
  titleField,
  workArea,
} from '../../e2e/support/docsPage.ts'
import { signUp } from '../../e2e/support/users.ts'
import { manyFieldRows } from '../../ui/editors/sheet/sampleApiForm.ts'
import { buildDocumentBody } from '../../ui/model/payload.ts'
import { aDocumentForm } from '../../ui/model/testing/forms.ts'
import { longestHold } from '../support/frames.ts'
import { against, keyPressTimes, medianDrawnTime, mediansInTurns } from './drawnTime.ts'

/** Fills the window. */
const SMALL = 30
const EDITORS = [500, 501, 502, 503, 504]
const BODIES = [500, 5_000]
const MENUS = ['대시보드', '설정']
const MENU_CHANGES = 20
const REST_MS = 1500
const FULL = 'a window full'

const titleOf = (fields: number) => `${fields} fields`

/** In the whole application: a window with large bodies, beside one without. */
export async function measureLargeBodies(): Promise<void> {
  const backend = await startBackend()
  const desktops = [await startDesktop(backend.url), await startDesktop(backend.url)] as const
  const [{ page: large }, { page: small }] = desktops
  try {
    for (const page of [large, small]) await signUp(backend, page)
    await addBodies(large, [...EDITORS, 5_000])
    await addBodies(small, [SMALL])

    await openEditors(large)
    const [withEditors, without] = await menuTimes(large, small)
    console.log(
      `a change of menu, five large editors open: ${against(withEditors, without, 'none', 1.2)}`,
    )
    for (const fields of BODIES) await compareOpening(large, small, fields)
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
  await page.reload()
}

/** Each in a page of its own, as the tabs open them. */
async function openEditors(page: Page): Promise<void> {
  await openMenu(page, 'API 문서')
  for (const count of EDITORS) await open(page, titleOf(count))
  for (const count of EDITORS) {
    await tab(page, titleOf(count)).click()
    await action(page, '수정 시작').click()
    await titleField(page).waitFor()
  }
}

async function menuTimes(large: Page, small: Page): Promise<[number, number]> {
  const changeIn = (page: Page) => {
    let menu = 0
    return () =>
      medianDrawnTime(page, 'click', 1, () => openMenu(page, MENUS[++menu % MENUS.length] ?? ''))
  }
  const changes = [changeIn(large), changeIn(small)] as const
  // What a first visit loads is no part of this.
  await mediansInTurns(...changes, MENUS.length)
  return mediansInTurns(...changes, MENU_CHANGES)
}

async function compareOpening(large: Page, small: Page, fields: number): Promise<void> {
  const [time, smallTime] = await mediansInTurns(
    () => openingHold(large, fields),
    () => openingHold(small, SMALL),
    5,
  )
  console.log(`longest wait while ${fields} fields open: ${against(time, smallTime, FULL, 1.5)}`)
}

/** The longest that the page is held until the editor is drawn and rests. */
async function openingHold(page: Page, fields: number): Promise<number> {
  await openMenu(page, 'API 문서')
  await open(page, titleOf(fields))
  await workArea(page).locator('table[aria-busy="true"]').waitFor({ state: 'detached' })
  const { x = 0, y = 0 } = (await action(page, '수정 시작').boundingBox()) ?? {}
  const longest = await longestHold(page, async () => {
    // By the mouse alone: a locator would search all rows that are read, and that would count.
    await page.mouse.click(x + 4, y + 4)
    await page.waitForTimeout(REST_MS)
  })
  await action(page, '뒤로가기').click()
  return longest
}

async function compareKeys(large: Page, small: Page, fields: number): Promise<void> {
  const [time, smallTime] = await keyPressTimes(
    await cellInside(large, fields),
    await cellInside(small, SMALL),
  )
  console.log(`a key in a body of ${fields} fields: ${against(time, smallTime, FULL, 1.3)}`)
}

/** A cell halfway down the table, with rows all around it. */
async function cellInside(page: Page, fields: number): Promise<Locator> {
  await tab(page, titleOf(fields)).click()
  const start = action(page, '수정 시작')
  await start.or(titleField(page)).first().waitFor()
  if (await start.isVisible()) await start.click()
  const table = workArea(page).locator('.spec-schema-list-editable tbody[style]')
  await table.evaluate((rows) => {
    const { top, height } = rows.getBoundingClientRect()
    rows.closest('.docs-content-area')?.scrollBy(0, top + height / 2 - innerHeight / 2)
  })
  const row = table.locator(`[aria-rowindex="${fields / 2 + 2}"]`)
  return row.locator('[data-keyboard-column="desc"]')
}
